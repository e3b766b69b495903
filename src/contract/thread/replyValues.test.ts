import { MessageReactionSchema } from "./repliesAndReactions";
import { canReactToThreadMessage, truncateReplyQuote } from "./replyValues";

test("a quote is cut without splitting an emoji", () => {
  expect(truncateReplyQuote("a".repeat(2001))).toBe("a".repeat(2000));
  expect(truncateReplyQuote(`${"a".repeat(1999)}😀`)).toBe("a".repeat(1999));
  expect(truncateReplyQuote("short 😀")).toBe("short 😀");
});

test.each([
  ["an ordinary message", { id: "m1", blocks: [] }, true],
  ["a reply that still streams", { id: "progress:r1", blocks: [] }, false],
  ["a sub-agent at work", { id: "subagent:a1", blocks: [] }, false],
  ["a channel's message", { id: "m1", blocks: [{ kind: "channel_message" }] }, false],
])("reacting to %s", (_, message, possible) => {
  expect(canReactToThreadMessage(message)).toBe(possible);
});

test("a heart without its variation selector is another text", () => {
  expect(MessageReactionSchema.safeParse("❤️").success).toBe(true);
  expect(MessageReactionSchema.safeParse("\u2764").success).toBe(false);
});
