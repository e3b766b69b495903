/*
 * Checks the attachment limits with and without an account's own values, the texts and media types
 * derived from constants, and the rule for when a message can be sent.
 */
import {
  ATTACHMENT_MAX_BASE64_LENGTH,
  attachmentMaxBytes,
  attachmentMaxCount,
  attachmentSizeLabel,
  isAllowedAttachmentMimeType,
  validateThreadsSendInput,
} from "./attachments";

test("an account's own limits replace the usual ones", () => {
  expect(attachmentMaxCount()).toBe(4);
  expect(attachmentMaxCount({ maxAttachmentsPerMessage: 10 })).toBe(10);
  // Each limit falls back by itself: this account sets only a count, so the size stays at 10 ×
  // 1024 × 1024.
  expect(attachmentMaxBytes({ maxAttachmentsPerMessage: 10 })).toBe(10_485_760);
});

test("the last bytes of a file take four characters of base64 too", () => {
  // 10,485,760 / 3 is rounded up to 3,495,254 groups, times 4.
  expect(ATTACHMENT_MAX_BASE64_LENGTH).toBe(13_981_016);
});

test("sizes are told exactly", () => {
  expect(attachmentSizeLabel(10_485_760)).toBe("10 MiB");
  expect(attachmentSizeLabel(1_572_864)).toBe("1.5 MiB");
});

test("media types match to the letter", () => {
  const types = ["text/plain", "TEXT/PLAIN", "text/plain; charset=utf-8"];
  expect(types.map(isAllowedAttachmentMimeType)).toEqual([true, false, false]);
});

test.each([
  ["blanks alone", { text: "  " }, false],
  ["a file alone", { artifactIds: ["a"] }, true],
  ["a text, and a list without files", { text: "hi", artifactIds: [] }, true],
])("a message of %s", (_, input, sendable) => {
  expect(validateThreadsSendInput(input)).toBe(sendable);
});
