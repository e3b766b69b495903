/*
 * Checks what becomes of attachments and messages on their way to the agent. The first half covers
 * files: their type, their decoded content, the limits that a server sets and the list for one
 * chat. The second half covers words: how blocks and attached files read as text, and which
 * message started a run. Inputs sit right at the limits where possible, so that a bound that moves
 * by one shows.
 */
import type { MessageBlock } from "@/contract/thread/messageBlocks";
import {
  blocksToAgentHistoryText,
  promptTextForAttachments,
  userTurnMessageForRun,
} from "./agentHistory";
import {
  attachmentCountFromEnv,
  attachmentsForThread,
  decodeAttachmentBase64,
  inferAttachmentMimeType,
  uploadSizeFromEnv,
} from "./attachmentFiles";

// A reported type wins if it is allowed, except that plain text gives way to a Markdown extension.
// Otherwise the extension decides, and only the last one: archive.tar.gz is looked up as .gz,
// which is unknown.
test.each([
  ["notes.MD", "text/plain", "text/markdown"],
  ["notes.MD", undefined, "text/markdown"],
  ["notes.MD", "text/html", "text/html"],
  ["clip.mp3", "audio/mp3", "audio/mpeg"],
  ["report.pdf", "application/octet-stream", "application/pdf"],
  ["scan.jpeg", "image/heic", "image/jpeg"],
  ["archive.tar.gz", "application/gzip", null],
  ["README", undefined, null],
])("%s reported as %s is %s", (name, reported, type) => {
  expect(inferAttachmentMimeType(name, reported)).toBe(type);
});

test("valid base64 is decoded, up to the limit", () => {
  // Without the blanks these are four characters, just what a limit of 3 bytes permits: 4 * ceil(3
  // / 3) = 4.
  expect([...decodeAttachmentBase64(" /wD+ ", 3)]).toEqual([255, 0, 254]);
  expect([...decodeAttachmentBase64("AA==")]).toEqual([0]);
});

// Five exclamation marks are refused for their length, which is checked before the characters.
// "AAAA" passes that check with a limit of 2, as 4 * ceil(2 / 3) is 4, and fails only once it is
// decoded to 3 bytes. For 10 MiB the longest text is 13,981,016 characters, one less than here.
test.each([
  [" ", 3, "Attachment content is empty"],
  ["A===", 3, "Attachment content is not valid base64"],
  ["AA\nA", 3, "Attachment content is not valid base64"],
  ["AA-_", 3, "Attachment content is not valid base64"],
  ["!".repeat(5), 3, "Attachment exceeds the 0.00000286102294921875 MiB limit"],
  ["AAAA", 2, "Attachment exceeds the 0.0000019073486328125 MiB limit"],
  ["A".repeat(13_981_017), undefined, "Attachment exceeds the 10 MiB limit"],
])("%.9j is refused", (content, limit, message) => {
  expect(() => decodeAttachmentBase64(content, limit)).toThrow(message);
});

test("a server's own limits are whole numbers within reason", () => {
  const count = (value?: string) => attachmentCountFromEnv({ MAX_ATTACHMENTS_PER_MESSAGE: value });
  const size = (value?: string) => uploadSizeFromEnv({ MAX_UPLOAD_SIZE_MB: value });
  // A missing setting and a blank one both fall back to the default. 25 MiB are 25 * 1,048,576 =
  // 26,214,400 bytes.
  expect([count(), count("100"), size(" "), size(" 25 ")]).toEqual([
    4, 100, 10_485_760, 26_214_400,
  ]);
  expect(() => count("101")).toThrow(
    "MAX_ATTACHMENTS_PER_MESSAGE must be an integer from 1 to 100",
  );
  // The last value is one above the maximum of 4,294,967,295 MiB.
  for (const wrong of ["0", "2.5", "-1", "4294967296"]) {
    expect(() => size(wrong)).toThrow("MAX_UPLOAD_SIZE_MB must be a positive integer");
  }
});

test("a chat without a key has no attachments", () => {
  // The empty key would equal the attachment's own, yet it counts as no chat.
  expect(attachmentsForThread([{ threadKey: "" }], "")).toEqual([]);
});

/**
 * Each row below changes one thing about this answered question. The answer "b" is read as an
 * action's id if there is one, and otherwise as the typed text.
 */
const ask = { kind: "ask", text: "Which?", status: "answered", answer: "b" } as const;
const call = { kind: "call_request", callId: "c", reason: "lunch", opening: "Hi!", expiresAt: "" };

test.each<[string, MessageBlock, string]>([
  ["an open question", { ...ask, status: "pending" }, "Which?"],
  ["a chosen answer", { ...ask, actions: [{ id: "b", label: "Blue" }] }, "Which?\nAnswer: Blue"],
  ["a typed answer", ask, "Which?\nAnswer: b"],
  ["a secret, which stays one", { ...ask, input: "secret" }, "Which?"],
  [
    "a missed call",
    { ...call, status: "missed" } as MessageBlock,
    "[you called the user about: lunch; the user did not answer]",
  ],
  [
    "an answered call",
    { ...call, status: "answered" } as MessageBlock,
    "[you called the user about: lunch; the user answered]\nHi!",
  ],
  ["a card without text", { kind: "card", lines: [] }, ""],
])("the agent reads %s", (_, block, text) => {
  expect(blocksToAgentHistoryText([block])).toBe(text);
});

test("a turn names its files, and says something even with pictures alone", () => {
  const pdf = { name: 'a "b".pdf', mimeType: "application/pdf", size: 9 };
  const photo = { name: "p.png", mimeType: "image/png", size: 9 };
  // The quotes in the file name are escaped, so the name's end stays clear. The photo adds no
  // line.
  expect(promptTextForAttachments("  Look  ", [photo, pdf])).toBe(
    'Look\n\nUser attached file "a \\"b\\".pdf" (application/pdf, 9 bytes).',
  );
  expect(promptTextForAttachments(undefined, [photo])).toBe("See attached files.");
});

test("only runs that a message starts have a turn", () => {
  const messages = [
    { id: "1", role: "bot" as const, runId: "r" },
    { id: "2", role: "user" as const, runId: "r" },
    { id: "3", role: "user" as const },
  ];
  // Message 1 belongs to the same run but comes from the bot, so it is passed over.
  expect(userTurnMessageForRun("user", "r", messages)?.id).toBe("2");
  // Message 3 names no run and is found only by the id given, which replaces the search by run.
  expect(userTurnMessageForRun("reaction", "r", messages, "3")?.id).toBe("3");
  expect(userTurnMessageForRun("routine", "r", messages)).toBeUndefined();
});
