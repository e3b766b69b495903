/** The AI services to which this server would send data. They are made up, and so is their question. */
import type { AiRecipient } from "@/contract/account/aiConsent";
import type { ProcedureReply } from "@/contract/procedures/types";
import type { Account } from "../world/Account";
import type { Handlers } from "./caller";

const RECIPIENTS: readonly Omit<AiRecipient, "allowed">[] = [
  { key: "script", name: "Script", use: "model", detail: "The local script." },
  {
    key: "parrot",
    name: "Parrot Speech",
    use: "voice",
    detail: "Speaks replies and writes down what you say.",
    privacyUrl: "https://example.com/parrot/privacy",
  },
  {
    key: "elephant",
    name: "Elephant",
    use: "memory",
    detail: "Remembers what you told your bots, for as long as you want it to.",
    privacyUrl: "https://example.com/elephant/privacy",
  },
];

export const AI_RECIPIENT_KEYS = RECIPIENTS.map(({ key }) => key);

const statusFor = (account: Account): ProcedureReply<"aiConsent/status"> => ({
  scope: "account",
  version: "1",
  recipients: RECIPIENTS.map((recipient) => ({
    ...recipient,
    allowed: account.allowedRecipients.has(recipient.key),
  })),
});

export const aiConsentProcedures: Handlers = {
  "aiConsent/status": (_, { account }) => statusFor(account),
  "aiConsent/allow": ({ keys }, { account }) => {
    for (const key of keys) account.allowedRecipients.add(key);
    return statusFor(account);
  },
  "aiConsent/revoke": ({ key }, { account }) => {
    if (key === null) account.allowedRecipients.clear();
    else account.allowedRecipients.delete(key);
    return statusFor(account);
  },
};
