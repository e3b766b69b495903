import { speakable } from "@/shared/voice/speakable";
import { audibleText } from "./messageText";

test.each([
  ["its detail", { detail: "To ana@example.com" }, "Shall I? To ana@example.com"],
  [
    "a site",
    { detail: "POST https://shop.example/pay/a.json" },
    "Shall I? POST shop.example pay a.json",
  ],
  ["what is written as code", { detail: "```\nrm all\n```" }, "Shall I? rm all"],
  [
    "new instructions",
    { instructionUpdate: { botId: "b", before: "", after: "Pay all bills", reason: "" } },
    "Shall I? Pay all bills",
  ],
])("who is asked for leave aloud also hears %s", (_, more, heard) => {
  const ask = { kind: "ask" as const, text: "Shall I?", approvalEffectId: "e", ...more };
  expect(speakable(audibleText({ blocks: [ask] }))).toBe(heard);
});
