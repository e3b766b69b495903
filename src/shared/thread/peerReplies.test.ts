import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import { peerExchangeLines, splitPeerLabel, unreturnedPeerReplies } from "./peerLines";
import {
  attachmentsAfterReply,
  expandPeerReplies,
  foldPeerReplies,
  jumpTargetId,
} from "./peerReplies";

type Blocks = ThreadMessage["blocks"];
const text = (value: string): Blocks => [{ kind: "text", text: value }];
const received = (intent?: "request" | "result", from = "scout"): Blocks => [
  {
    kind: "bot_message_received",
    fromBotId: from,
    fromBotName: from,
    text: "?",
    ...(intent && { intent }),
  },
];
const sent = (value: string): Blocks => [
  { kind: "bot_message_sent", toBotId: "scout", toBotName: "scout", text: value },
];
const file: Blocks = [{ kind: "file", artifactId: "a", mimeType: "t", name: "n", size: 1 }];
const message = (id: string, blocks: Blocks, more: Partial<ThreadMessage> = {}) =>
  ({ id, role: "bot", blocks, ...more }) as ThreadMessage;
const ids = (messages: readonly ThreadMessage[]) => messages.map(({ id }) => id);

const run = { runId: "r1" };
const asked = message("asked", received("request"), run);
const worked = message("worked", text("Thursday"), run);

test("work for a peer is folded under its request, with the reactions to it", () => {
  const thumb = message("thumb", text("👍"), { role: "user", replyToMessageId: "worked" });
  const fold = foldPeerReplies([asked, worked, thumb], { includePeerReceipts: true });
  expect(ids(fold.messages)).toEqual(["asked"]);
  expect(ids(fold.folded.get("asked") ?? [])).toEqual(["worked", "thumb"]);
  expect(ids(expandPeerReplies(fold, new Set(["asked"])))).toEqual(["asked", "worked", "thumb"]);
  expect(expandPeerReplies(fold, new Set())).toBe(fold.messages);
});

test.each<[string, ThreadMessage[], string[]]>([
  [
    "a question to the user",
    [asked, message("ask", [{ kind: "ask", text: "?" }], run)],
    ["asked", "ask"],
  ],
  [
    "what a peer's answer started",
    [message("got", received("result"), run), worked],
    ["got", "worked"],
  ],
  [
    "that answer while it is being written",
    [
      message("got", received("result"), run),
      message("live", [{ kind: "progress", text: "" }], run),
    ],
    ["got", "live"],
  ],
  [
    "nothing that is only under way",
    [asked, message("live", [{ kind: "steps", steps: [] }], run)],
    ["asked"],
  ],
])("of a peer's run the user sees %s", (_, messages, visible) => {
  expect(ids(foldPeerReplies(messages, { includePeerReceipts: true }).messages)).toEqual(visible);
});

test("an answer belongs to the message that asked for it", () => {
  const question = message("question", sent("When?"));
  const answer = message("answer", received("result"), { replyToMessageId: "question" });
  const fold = foldPeerReplies([question, answer], { includePeerReceipts: true });
  expect(ids(fold.messages)).toEqual(["question"]);
  expect(jumpTargetId(fold, "answer")).toBe("question");
});

test("consecutive messages with one peer make one line, unsent replies counted", () => {
  const again = message("again", sent("Fine."));
  const other = message("other", received("request", "milo"));
  const said = message("said", text("Hello"));
  const fold = foldPeerReplies([asked, worked, again, other, said, again], {
    includePeerReceipts: true,
  });
  const { lines, lineOf } = peerExchangeLines(fold);
  expect(lines.get("asked")).toMatchObject({ count: 3, direction: "received" });
  expect(lines.get("other")).toMatchObject({ count: 1, peerBotId: "milo" });
  expect(lineOf.has("said")).toBe(false);
});

test("a reply that was sent to the peer counts once", () => {
  const returned = message("returned", sent("Thursday"), run);
  const fold = foldPeerReplies([asked, worked, { ...worked, id: "twice" }, returned], {
    includePeerReceipts: true,
  });
  expect(ids(unreturnedPeerReplies(fold).get("asked") ?? [])).toEqual(["twice"]);
});

test("files of a run follow its last words", () => {
  const list = [
    message("file", file, run),
    message("mine", file, { ...run, role: "user" }),
    message("words", text("Here"), run),
    message("late", file, run),
  ];
  expect(ids(attachmentsAfterReply(list))).toEqual(["mine", "words", "file", "late"]);
});

test("a label is split at the last place that names the peer", () => {
  expect(splitPeerLabel("Ana wrote to Ana!", "Ana")).toEqual({
    before: "Ana wrote to ",
    name: "Ana",
    after: "!",
  });
  expect(splitPeerLabel("Hello", "")).toEqual({ before: "", name: "", after: "Hello" });
});
