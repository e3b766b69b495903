/**
 * Leaves out of a chat what can't be read, so that the rest of it can. A server may be newer than
 * this app, or somebody else's.
 */
import { isId, isRecord, isText, recordsOf, withRecords } from "@/shared/records/recordOf";

/** A card that can't be drawn is left out by itself. Texts are read before any row is drawn. */
export const isReadableBlock = (block: unknown): block is Record<string, unknown> =>
  isRecord(block) && (block.kind !== "text" || isText(block.text ?? ""));

const readableMessages = (messages: unknown) =>
  recordsOf(messages)
    .filter(({ id, blocks }) => isId(id) && Array.isArray(blocks))
    .map((message) => withRecords(message, "blocks", isReadableBlock));

/** A thread, or a page of its messages. */
export function readableThread(thread: unknown): unknown {
  if (!isRecord(thread)) return thread;
  const { messages, activeRuns } = thread;
  return {
    ...thread,
    messages: readableMessages(messages),
    ...(activeRuns !== undefined && { activeRuns: recordsOf(activeRuns) }),
  };
}
