import type { AiRecipient } from "@/contract/account/aiConsent";
import { aiPrivacyLinks, groupAiRecipients } from "./recipients";

const recipient = (name: string, use: AiRecipient["use"], privacyUrl?: string): AiRecipient => ({
  key: `${use} ${name}`,
  name,
  use,
  detail: "",
  allowed: true,
  ...(privacyUrl && { privacyUrl }),
});

test("services stand under what they are used for, in one order whatever the server's", () => {
  const [memory, model, other] = [
    recipient("Recall", "memory"),
    recipient("Script", "model"),
    recipient("Another", "model"),
  ];
  expect(groupAiRecipients([memory, model, other])).toEqual([
    { use: "model", recipients: [model, other] },
    { use: "memory", recipients: [memory] },
  ]);
});

test("a policy is linked once for each service that follows it", () => {
  const links = aiPrivacyLinks([
    recipient("Script", "model", "https://a.test/1"),
    recipient("Script", "voice", "https://a.test/1"),
    recipient("Script", "memory", "https://a.test/2"),
    recipient("Quiet", "memory"),
  ]);
  expect(links.map(({ url }) => url)).toEqual(["https://a.test/1", "https://a.test/2"]);
});
