import { speakable } from "@/shared/voice/speakable";
import { audibleText } from "./messageText";

test.each([
  ["its detail", { detail: "To ana@example.com" }, "To ana@example.com. Shall I?"],
  [
    "a site",
    { detail: "POST https://shop.example/pay/a.json" },
    "POST shop.example/ pay/ a.json. Shall I?",
  ],
  [
    "the folders of a file",
    { detail: "rm notes/old/a.md on 24/12/2026" },
    "rm notes/ old/ a.md on 24/12/2026. Shall I?",
  ],
  ["what is escaped in a title", { text: String.raw`Replace my\_notes?` }, "Replace my_notes?"],
  ["what is written as code", { detail: "```\nrm all\n```" }, "rm all. Shall I?"],
  [
    "new instructions",
    { instructionUpdate: { botId: "b", before: "", after: "Pay **all** bills", reason: "" } },
    "Pay all bills. Shall I?",
  ],
])("who is asked for leave aloud hears %s first", (_, more, heard) => {
  const ask = { kind: "ask" as const, text: "Shall I?", approvalEffectId: "e", ...more };
  expect(speakable(audibleText({ blocks: [ask] }))).toBe(heard);
});

test("no two commands sound the same to who is asked for leave", () => {
  const commands = [
    ...["rm plan.md", "rm drafts/plan.md", "rm /plan.md", "rm ./plan.md", "rm ../plan.md"],
    ...["rm -rf /notes", "rm -rf ~/notes", "rm -rf", "rm -rf ~", "rm -rf /", "rm tmp", "rm *tmp*"],
    ...["rm **/notes", "rm **.md", "rm *.md", "rm .md"],
    ...["cat a b", "cat a > b", "cat a < b", "cat a | b"],
  ];
  const heard = commands.map((detail) => {
    const ask = { kind: "ask" as const, text: "Shall I?", approvalEffectId: "e", detail };
    return speakable(audibleText({ blocks: [ask] }));
  });
  expect(new Set(heard).size).toBe(commands.length);
});
