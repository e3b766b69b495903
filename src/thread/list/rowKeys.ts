/**
 * An answer that is finished comes back as another message, under an id of its own. It keeps the row
 * in which it has grown: a new one would lose its place, and draw everything anew.
 */
import { isStreamingMessageId } from "@/shared/live/liveMessages";

interface RowMessage {
  id: string;
  runId?: string | undefined;
}

export interface RowKeys {
  messages: readonly RowMessage[];
  growing: readonly RowMessage[];
  /** The keys of messages whose row doesn't simply go by their id. */
  others: ReadonlyMap<string, string>;
}

export const NO_ROW_KEYS: RowKeys = { messages: [], growing: [], others: new Map() };

export const rowKey = ({ others }: RowKeys, id: string) => others.get(id) ?? id;

export function nextRowKeys(before: RowKeys, messages: readonly RowMessage[]): RowKeys {
  const growing = messages.filter(({ id }) => isStreamingMessageId(id));
  const isSame =
    messages.length === before.messages.length &&
    growing.length === before.growing.length &&
    growing.every(({ id }, at) => id === before.growing[at]?.id);
  if (isSame) return { ...before, messages, growing };

  const known = new Set(before.messages.map(({ id }) => id));
  const arrived = messages.filter(({ id }) => !known.has(id) && !isStreamingMessageId(id));
  const others = new Map(before.others);
  for (const { id, runId } of before.growing) {
    const finished = arrived.find((message) => runId !== undefined && message.runId === runId);
    if (finished) others.set(finished.id, rowKey(before, id));
    if (finished || !growing.some((each) => each.id === id)) others.delete(id);
  }
  // A run goes on under the same id after each of its messages.
  for (const { id } of growing) {
    if (others.has(id)) continue;
    const taken = new Set(others.values());
    let key = id;
    while (taken.has(key)) key += "+";
    if (key !== id) others.set(id, key);
  }
  return { messages, growing, others };
}
