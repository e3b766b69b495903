import { audibleText } from "@/client/thread/messageText";
import type { MessageBlock } from "@/contract/thread/messageBlocks";
import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import type { ThreadSnapshot } from "@/contract/thread/snapshots";
import { SpokenMemory } from "@/shared/voice/echo";
import { CallVoice } from "./CallVoice";
import { questionMeantBy } from "./questionMeant";

const actions = ["allow", "deny"].map((id) => ({ id, label: id }));
const blocks: Record<string, MessageBlock> = {
  pay: { kind: "ask", text: "Pay 900 €?", detail: "To Ana", approvalEffectId: "e", actions },
  colour: { kind: "ask", text: "Which colour?" },
  rain: { kind: "text", text: "It will rain." },
  taxi: { kind: "text", text: "Shall I call a taxi?" },
};
const again = "To Ana\nPay 900 €?";
const textOf = (id: string) =>
  audibleText({ blocks: [blocks[id]].flatMap((block) => block ?? []) });

test.each([
  ["Yes", ["pay"], "pay", true, { messageId: "pay" }],
  ["Yes, please", ["pay"], "pay", false, { messageId: "pay", again }],
  ["Yes", ["pay", "rain"], "rain", true, { messageId: "pay", again }],
  ["Yes", ["pay"], undefined, false, { messageId: "pay", again }],
  ["Yes", ["pay", "taxi"], "taxi", true, undefined],
  ["No", ["pay"], "pay", false, { messageId: "pay" }],
  ["No", ["pay", "taxi"], "taxi", true, undefined],
  ["Who is Ana", ["pay"], "pay", true, undefined],
  ["Okay, turn left", ["pay"], "pay", true, undefined],
  ["Blue", ["colour"], "colour", false, { messageId: "colour", outlastsCall: true }],
  ["Blue", ["colour", "rain"], "rain", true, { messageId: "colour", outlastsCall: true }],
  ["Blue", ["colour", "pay"], "pay", true, undefined],
  ["Yes", ["rain"], "rain", true, undefined],
])("“%s” after %j, with %j heard last, whole: %s", (text, said, last, isWhole, meant) => {
  const messages = said.map((id) => ({ id, runId: id, role: "bot", blocks: [blocks[id]] }));
  const activeRuns = said.map((id) => ({ id, status: "waiting_input" }));
  const chat = { messages, run: null, activeRuns } as unknown as ThreadSnapshot;
  const heard = last === undefined ? undefined : { messageId: last, text: textOf(last), isWhole };
  const told = messages as unknown as ThreadMessage[];
  expect(questionMeantBy(text, heard, chat, told)).toEqual(meant);
});

test("a yes is for what was heard, not for what the bot asks instead by now", () => {
  const messages = [{ id: "pay", runId: "pay", role: "bot", blocks: [blocks.pay] }];
  const activeRuns = [{ id: "pay", status: "waiting_input" }];
  const chat = { messages, run: null, activeRuns } as unknown as ThreadSnapshot;
  const heard = { messageId: "pay", text: "To Ana\nPay 9 €?", isWhole: true };
  expect(questionMeantBy("Yes", heard, chat, [])).toEqual({ messageId: "pay", again });
});

const ABOUT = "I found **two** trains, [here](https://rail.example/a?b=1). The first costs 900 €.";

test.each([
  ["at once", []],
  [
    "word by word",
    [
      ["progress:run", ABOUT.slice(0, 20)],
      ["progress:run", ABOUT],
    ],
  ],
  [
    "after what its message said first",
    [
      ["progress:run", "I found"],
      ["asked", ABOUT],
    ],
  ],
  [
    "after another message",
    [
      ["progress:run", "Let me see"],
      ["before", "Let me see. It may rain."],
    ],
  ],
] as const)("a yes counts at once for a question that was heard %s", async (_, grown) => {
  let end = () => {};
  const done = new Promise<void>((resolve) => {
    end = resolve;
  });
  const stream = { push() {}, end: () => end(), cancel() {}, done };
  const steps = { speak: async () => {}, speakStream: () => stream, stopSpeaking() {} };
  const events = { onBegin() {}, onEnd() {}, onText() {} };
  const voice = new CallVoice(steps, new SpokenMemory(), events);
  const asked = [{ kind: "text", text: ABOUT }, blocks.pay] as MessageBlock[];
  for (const [messageId, text] of grown) {
    voice.answer({ messageId, runId: "run", text, isFinal: false }, "run");
  }
  const text = audibleText({ blocks: asked });
  voice.answer({ messageId: "asked", runId: "run", text, isFinal: true }, "run");
  await new Promise((resolve) => setTimeout(resolve));
  const messages = [{ id: "asked", runId: "run", role: "bot", blocks: asked }];
  const activeRuns = [{ id: "run", status: "waiting_input" }];
  const chat = { messages, run: null, activeRuns } as unknown as ThreadSnapshot;
  const meant = questionMeantBy("Yes", voice.heardAt(Date.now()), chat, []);
  expect(meant).toEqual({ messageId: "asked" });
});
