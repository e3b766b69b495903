/**
 * Leaves out of a chat what can't be read, so that the rest of it can. A server may be newer than
 * this app, or somebody else's.
 */
import { isId, isRecord, isText, recordsOf, withRecords } from "@/shared/records/recordOf";

/** What is read of a block before its row is drawn. A row that can't be drawn is left out by itself. */
const READ_BEFORE = new Map<unknown, string>([
  ["text", "text"],
  ["channel_message", "provider"],
]);

export function isReadableBlock(block: unknown): block is Record<string, unknown> {
  if (!isRecord(block)) return false;
  const needed = READ_BEFORE.get(block.kind);
  return needed === undefined || isText(block[needed]);
}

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
