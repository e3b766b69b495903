/** Which AI services may get the user's data. Each change brings the whole list. */
import { rpcQuery } from "@/client/cache/queryCache";
import { errorText } from "@/client/errors/errorText";
import { promptAiConsent } from "@/client/rpc/aiConsentPrompt";
import { rpc } from "@/client/rpc/rpc";
import { useLoaded } from "@/client/screen/useLoaded";
import { useOneAtATime } from "@/client/screen/useOneAtATime";
import { useVisit } from "@/client/screen/useVisit";
import type { AiConsentStatus, AiRecipient } from "@/contract/account/aiConsent";
import { AI_PRIVACY_URL } from "@/contract/account/aiConsentValues";
import { t } from "@/i18n/translate";
import { dialogs } from "@/platform/dialogs";

export function useDataSharing() {
  const fallback = t("Could not load permissions.");
  const loaded = useLoaded(rpcQuery("aiConsent/status"), fallback);
  const { data: status, show } = loaded;
  const { busy, run } = useOneAtATime();
  const visit = useVisit();

  const change = (request: () => Promise<AiConsentStatus | undefined>) =>
    run(async () => {
      const isHere = visit();
      try {
        const changed = await request();
        if (changed) show(changed);
      } catch (failure) {
        if (isHere()) dialogs.alert(t("AI data sharing"), errorText(failure, fallback));
      }
    });
  const allow = (recipient: AiRecipient) =>
    change(async () => {
      if (!status) return undefined;
      const { scope, version, privacyUrl = AI_PRIVACY_URL } = status;
      const isHere = visit();
      if (!(await promptAiConsent(recipient, privacyUrl)) || !isHere()) return undefined;
      return rpc("aiConsent/allow", { scope, version, keys: [recipient.key] });
    });
  /** Null takes back everything. */
  const revoke = (key: string | null) => change(() => rpc("aiConsent/revoke", { key }));
  return { loaded, busy, allow, revoke };
}
