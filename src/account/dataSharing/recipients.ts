/** How the AI services that get the user's data are arranged on their screen. */
import type { AiConsentStatus, AiRecipient } from "@/contract/account/aiConsent";
import type { AiDataUse } from "@/contract/account/aiConsentValues";

const USES: readonly AiDataUse[] = ["model", "voice", "memory"];

export const groupAiRecipients = (recipients: readonly AiRecipient[]) =>
  USES.map((use) => ({
    use,
    recipients: recipients.filter((recipient) => recipient.use === use),
  })).filter((group) => group.recipients.length > 0);

export interface PrivacyLink {
  name: string;
  url: string;
}

/** One service may serve several uses under one policy. */
export function aiPrivacyLinks(recipients: readonly AiRecipient[]): PrivacyLink[] {
  const links = recipients.flatMap(({ name, privacyUrl }) =>
    privacyUrl ? [{ name, url: privacyUrl }] : [],
  );
  return links.filter(
    ({ name, url }, at) =>
      links.findIndex((other) => other.name === name && other.url === url) === at,
  );
}

/** What stands in place of the groups. */
export function aiDataSharingPlaceholder(
  status: Pick<AiConsentStatus, "recipients"> | undefined,
  failed: boolean,
): "loading" | "failed" | "empty" | undefined {
  if (status) return status.recipients.length === 0 ? "empty" : undefined;
  return failed ? "failed" : "loading";
}
