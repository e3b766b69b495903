import { readableThread } from "./readableThread";

const text = { kind: "text", text: "Hello" };
const whole = { id: "m1", role: "bot", blocks: [text] };

test("what can't be read costs no more than itself", () => {
  const messages = [
    whole,
    null,
    { id: "m2", role: "bot", blocks: null },
    { role: "bot", blocks: [text] },
    {
      id: "m3",
      role: "bot",
      blocks: [null, text, { kind: "text", text: 7 }, { kind: "channel_message" }],
    },
  ];
  expect(readableThread({ threadId: "t", messages, activeRuns: [null] })).toEqual({
    threadId: "t",
    messages: [whole, { ...whole, id: "m3" }],
    activeRuns: [],
  });
  expect(readableThread({ threadId: "t", messages: null })).toEqual({
    threadId: "t",
    messages: [],
  });
});

test("a message that can be read whole is not copied, since a chat may have thousands", () => {
  const thread = readableThread({ threadId: "t", messages: [whole] });
  expect((thread as { messages: unknown[] }).messages[0]).toBe(whole);
});
