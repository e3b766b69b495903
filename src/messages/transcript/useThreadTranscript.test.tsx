/*
 * Runs the hook on small hand-made chats, without drawing a list. The tests follow three promises:
 * related messages fold into one row, rows keep their identity while a reply grows, and a
 * waved-away choice stays hidden only as long as the hook is mounted.
 */
import { act, renderHook } from "@testing-library/react-native";
import type { MessageBlock } from "@/contract/thread/messageBlocks";
import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import { useThreadTranscript } from "./useThreadTranscript";

const say = (text: string): MessageBlock => ({ kind: "text", text });
const choice: MessageBlock = { kind: "choice", question: "Where to?", options: [] };
const receipt = (text: string): MessageBlock => ({
  kind: "bot_message_sent",
  toBotId: "b2",
  toBotName: "Scout",
  text,
});

/**
 * The digits behind the first letter become seq, so "m7" gets 7. Values in more are spread last
 * and win over the defaults, which is how like turns the sender into the user.
 */
function message(id: string, blocks: MessageBlock[], more: Partial<ThreadMessage> = {}) {
  const seq = Number.parseInt(id.slice(1), 10);
  const record = { threadId: "t", role: "bot", botId: "b1", createdAt: "2026-01-01T10:00:00Z" };
  return { ...record, id, seq, blocks, ...more } as ThreadMessage;
}

const like = (id: string, target: string) =>
  message(id, [say("👍")], { role: "user", replyToMessageId: target });

function open(messages: ThreadMessage[]) {
  const hook = renderHook((given: ThreadMessage[]) => useThreadTranscript(given, false), {
    initialProps: messages,
  });
  // shown reads the hook's current result at each call, so it also reflects later updates and
  // rerenders.
  return { ...hook, shown: () => hook.result.current.visibleMessages.map(({ id }) => id) };
}

test("shows what was said, and folds what belongs to it", () => {
  const { result, shown } = open([
    message("m1", [{ kind: "child_bot", botId: "b3", name: "Nova", status: "created" }]),
    message("m2", [say("Nova will help")]),
    like("m3", "m2"),
    message("m4", [{ kind: "steps", steps: [] }]),
    message("m5", []),
    message("m6", [receipt("Hello?")]),
    message("m7", [receipt("Are you there?")]),
  ]);
  const { reactionView, exchanges } = result.current;
  // Of seven messages two remain: m1 folds into m2, which mentions Nova, m3 becomes a reaction, m4
  // and m5 have nothing to draw, and m7 is counted in the line at m6.
  expect(shown()).toEqual(["m2", "m6"]);
  expect(reactionView.reactions.get("m2")).toEqual(new Map([["👍", 1]]));
  expect(reactionView.foldedInto.get("m1")).toBe("m2");
  expect(exchanges.lines.get("m6")).toMatchObject({ peerBotName: "Scout", count: 2 });
});

test("while a reply grows, everything given to the other rows stays the same object", () => {
  const before = [
    message("m1", [{ kind: "child_bot", botId: "b3", name: "Nova", status: "created" }]),
    message("m2", [say("Nova will help"), choice]),
    like("m3", "m2"),
    message("m4", [receipt("Hello?")]),
  ];
  const { result, rerender } = open([...before, message("progress:r", [say("So")])]);
  // The dismissal makes the hook draw a copy of m2. That copy too has to be the same object after
  // the rerender.
  act(() => result.current.dismissChoice("m2", "Where to?"));
  const rowsOf = () => {
    const { visibleMessages, reactionView, exchanges } = result.current;
    return visibleMessages
      .slice(0, -1)
      .flatMap((each) => [
        ...[each, reactionView.reactions.get(each.id), reactionView.mentions.get(each.id)],
        ...[exchanges.lines.get(each.id)],
      ]);
  };
  const rows = rowsOf();
  rerender([...before, message("progress:r", [say("So far")])]);
  // The growing reply is sliced off, which leaves m2 and m4 with four values each. Missing values
  // stay in the list as undefined.
  expect(rows).toHaveLength(8);
  // toBe compares identity. An equal but newly built object would pass toEqual, yet it would make
  // a row draw again.
  for (const [at, each] of rowsOf().entries()) expect(each).toBe(rows[at]);
});

test("a choice that was waved away is gone until the chat is opened again", () => {
  const answered = { ...choice, answerId: "a" };
  const messages = [message("m1", [choice]), message("m2", [say("Hm"), choice])];
  const { result, shown } = open([...messages, message("m3", [answered])]);
  act(() => {
    for (const id of ["m1", "m2", "m3"]) result.current.dismissChoice(id, "Where to?");
  });
  // m1 held nothing but the choice and disappears, m2 still has its text, and m3 stays because an
  // answered choice can't be waved away.
  expect(shown()).toEqual(["m2", "m3"]);
  const { visibleMessages } = result.current;
  act(() => result.current.dismissChoice("m1", "Where to?"));
  // Waving away the same question twice returns the existing state, so not even the list is
  // rebuilt.
  expect(result.current.visibleMessages).toBe(visibleMessages);
  expect(open(messages).shown()).toEqual(["m1", "m2"]);
});
