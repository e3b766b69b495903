/*
 * Checks what a message needs before it can be sent: exactly one chat, some content, and a message
 * to which a quote belongs. Failures are compared as pairs of path and message, so the place, the
 * wording and the order of complaints are all fixed.
 */
import type { z } from "zod";
import { SendMessageInput, SendWithRoutinesInput } from "./sharedInputs";

const complaints = (schema: z.ZodType, input: object) =>
  schema.safeParse(input).error?.issues.map(({ path, message }) => [path.join("."), message]) ?? [];

const TARGET = ["botId", "Provide exactly one of botId or groupId"];
const EMPTY = ["text", "Provide text or at least one attachment"];
const QUOTE = ["replyQuote", "replyQuote requires replyToMessageId"];

test.each([
  ["a text", { botId: "b", text: "hi" }, []],
  ["a file alone", { groupId: "g", artifactIds: ["a"] }, []],
  ["no chat", { text: "hi" }, [TARGET]],
  ["two chats", { botId: "b", groupId: "g", text: "hi" }, [TARGET]],
  ["blanks, and a quote of nothing", { botId: "b", text: " ", replyQuote: "q" }, [EMPTY, QUOTE]],
])("sending %s", (_, input, expected) => {
  expect(complaints(SendMessageInput, input)).toEqual(expected);
});

test("routines can be started without a word, but once", () => {
  const start = { botId: "b", routineIds: ["r"], clientNonce: "n" };
  // Neither text nor file, yet no complaint: the routines input extends the base input, which
  // lacks the rule about content.
  expect(complaints(SendWithRoutinesInput, start)).toEqual([]);
  // The count alone is compared, since the wording for an absent nonce is not part of this
  // contract.
  expect(complaints(SendWithRoutinesInput, { ...start, clientNonce: undefined })).toHaveLength(1);
  expect(complaints(SendWithRoutinesInput, { ...start, botId: undefined })).toEqual([TARGET]);
});
