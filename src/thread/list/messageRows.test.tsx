import { act, fireEvent, render, screen } from "@testing-library/react-native";
import { Fragment } from "react";
import { Text as MockText } from "react-native";
import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import { MessageRow } from "@/messages/row/MessageRow";
import { useThreadTranscript } from "@/messages/transcript/useThreadTranscript";
import type { MessageRowProps, ThreadRowActions } from "@/messages/types";
import { createStore } from "@/shared/state/store";
import type { ReactionCounts } from "@/shared/thread/reactions";
import type { GrowingMessages } from "../history/growth";
import { useThreadRows } from "./useThreadRows";

jest.mock("@expo/vector-icons/Ionicons", () => "i");

/** The messages whose bubbles were drawn. */
const mockDrawn: string[] = [];
jest.mock("@/messages/bubble/MessageBubble", () => ({
  MessageBubble: ({ row: { message } }: { row: MessageRowProps }) => {
    const [block] = message.blocks;
    mockDrawn.push(message.id);
    return <MockText>{block?.kind === "text" && block.text}</MockText>;
  },
}));

const say = (id: string, text: string, more: Partial<ThreadMessage> = {}): ThreadMessage => ({
  id,
  threadId: "t",
  seq: 1,
  role: "bot",
  createdAt: "2026-01-01T10:00:00Z",
  blocks: [{ kind: "text", text }],
  ...more,
});

const react = jest.fn<
  ReturnType<ThreadRowActions["react"]>,
  Parameters<ThreadRowActions["react"]>
>();
const actions = { react } as Partial<ThreadRowActions> as ThreadRowActions;
const chat = {
  actions,
  botId: "b",
  unsentSends: [],
  inGroup: false,
  columnWidth: 400,
  bots: [],
  members: undefined,
  readOnly: false,
  onCall: false,
};

test("while a reply grows, its row alone is drawn again", () => {
  const roster: never[] = [];
  const growing = createStore<GrowingMessages>([]);
  function Chat({ messages }: { messages: ThreadMessage[] }) {
    const transcript = useThreadTranscript(messages, false);
    const snap = { threadId: "t", cursor: 1, messages, olderCursor: null, run: null };
    const { renderMessageRow } = useThreadRows({
      ...chat,
      history: { snap, growing, showingSaved: false },
      transcript,
      rowActions: actions,
      userId: "u",
      displayName: "Nora",
      mentionBots: roster,
      currentBot: undefined,
      readSeq: null,
      markedUnreadMessageId: undefined,
      highlightedMessageId: null,
    });
    return transcript.visibleMessages.map((message) => (
      <Fragment key={message.id}>{renderMessageRow(message)}</Fragment>
    ));
  }
  const before = [
    say("m1", "Ready?", { role: "user" }),
    say("m2", "Yes."),
    say("m3", "👍", { role: "user", replyToMessageId: "m2" }),
    say("m4", "Then go", { role: "user", replyToMessageId: "m2" }),
  ];
  const { rerender } = render(<Chat messages={[...before, say("progress:r", "I")]} />);
  expect(mockDrawn.splice(0)).toEqual(["m1", "m2", "m4", "progress:r"]);
  rerender(<Chat messages={[...before, say("progress:r", "I go")]} />);
  expect(mockDrawn).toEqual(["progress:r"]);
});

test("a double tap likes at once and only once, and takes it back when that fails", async () => {
  const row = {
    ...chat,
    message: say("m1", "Done."),
    bubbleBotId: "b",
    botName: "Nora",
    showBotSenderName: false,
    canAnswer: false,
    canDismiss: false,
    waitingForUser: false,
    highlighted: false,
    separator: false,
    headerAdjacent: false,
    unreadDivider: false,
    markedUnread: false,
  };
  let answer = (_: boolean) => {};
  react.mockImplementation(() => new Promise((resolve) => (answer = resolve)));
  const { rerender } = render(<MessageRow {...row} />);
  const doubleTap = (from: number) => {
    for (const time of [from, from + 100]) {
      const event = { nativeEvent: { pageX: 5, pageY: 5, timestamp: time } };
      fireEvent(screen.getByText("Done."), "pressIn", event);
      fireEvent.press(screen.getByText("Done."), event);
    }
  };
  doubleTap(1000);
  doubleTap(2000);
  expect(react).toHaveBeenCalledTimes(1);
  expect(screen.getByText("👍")).toBeTruthy();
  await act(async () => answer(false));
  expect(screen.queryByText("👍")).toBeNull();

  const liked: ReactionCounts = new Map([["👍", 2]]);
  rerender(<MessageRow {...row} messageReactions={liked} />);
  doubleTap(3000);
  expect(react).toHaveBeenCalledTimes(1);
  expect(screen.getByText("👍 2")).toBeTruthy();
});
