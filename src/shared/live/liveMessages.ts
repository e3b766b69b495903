/**
 * The live messages of a chat: one for each run at work. A live message carries no sequence number
 * and gives way to the message that the service stores.
 */
import type { MessageBlock } from "@/contract/thread/messageBlocks";
import type { ProductEvent } from "@/contract/thread/messagesAndEvents";
import { modelFallbackFailure, parseModelFallbackFailure } from "../runs/modelFallback";

const PROGRESS_ID = "progress:";
const SUBAGENT_ID = "subagent:";

interface LiveMessage {
  id: string;
  runId?: string | undefined;
  blocks: MessageBlock[];
}

export function progressMessageId(event: { runId?: string | undefined; id?: string }): string {
  return PROGRESS_ID + (event.runId || event.id || "live");
}

export const subagentMessageId = (agentId: string) => SUBAGENT_ID + agentId;

export const isStreamingMessageId = (id: string) => id.startsWith(PROGRESS_ID);

/** Whether the service stores the message. Only these count for history and read marks. */
export const isDurableMessage = ({ id }: { id: string }) =>
  !id.startsWith(PROGRESS_ID) && !id.startsWith(SUBAGENT_ID);

const namesNoRun = ({ id, runId }: LiveMessage) => isStreamingMessageId(id) && !runId;

/**
 * Writes a run's live message where it stands, or below all others when it begins: answers that
 * grow side by side must not change places. It runs for every token of a reply, over the whole
 * chat, where the message is nearly always the last one.
 */
export function writeLiveMessage<M extends LiveMessage>(
  messages: readonly M[],
  id: string,
  write: (previous: M | undefined) => M,
): M[] {
  const at = messages.findLastIndex((message) => message.id === id);
  if (at < 0) return [...messages.filter((message) => !namesNoRun(message)), write(undefined)];
  const written = messages.slice();
  written[at] = write(messages[at]);
  return written;
}

/** Takes out a run's live message, and with it those that name no run. */
export const withoutLiveMessage = <M extends LiveMessage>(messages: readonly M[], id: string) =>
  messages.filter((message) => message.id !== id && !namesNoRun(message));

export function isRunTerminalEvent({ type }: Pick<ProductEvent, "type">): boolean {
  return type === "run.completed" || type === "run.failed" || type === "run.cancelled";
}

/** Helpers work only while their run does: it may have ended, or wait for the user. */
export function stopsRunHelpers(event: Pick<ProductEvent, "type">): boolean {
  return (
    isRunTerminalEvent(event) ||
    event.type === "run.waiting_input" ||
    event.type === "computer.takeover.requested"
  );
}

/** Shows the helpers of a run as stopped. Gives back the same list where none was at work. */
export function settleRunSubagents<M extends LiveMessage>(messages: M[], runId?: string): M[] {
  if (!runId) return messages;
  return sameUnlessChanged(messages, (message) => {
    if (message.runId !== runId) return message;
    const blocks = sameUnlessChanged(
      message.blocks,
      (block): MessageBlock =>
        block.kind === "subagent" && block.status === "running"
          ? { ...block, status: "failed", result: "stopped" }
          : block,
    );
    return blocks === message.blocks ? message : { ...message, blocks };
  });
}

function sameUnlessChanged<T>(items: T[], change: (item: T) => T): T[] {
  const changed = items.map(change);
  return changed.every((item, at) => item === items[at]) ? items : changed;
}

const ERROR_LENGTH = 300;

/** The error text that a failed run leaves in the chat, or null. */
export function runFailureError(event: Pick<ProductEvent, "type" | "payload">): string | null {
  const { error } = event.payload ?? {};
  if (event.type !== "run.failed" || typeof error !== "string" || !error.trim()) return null;
  const failure = parseModelFallbackFailure(error.trim());
  if (!failure) return cutError(error.trim());
  return modelFallbackFailure(
    cutError(failure.primaryError),
    failure.backups.map((backup) => ({ ...backup, reason: cutError(backup.reason) })),
  );
}

function cutError(text: string): string {
  if (text.length <= ERROR_LENGTH) return text;
  const splitsPair = /[\uD800-\uDBFF]/.test(text.charAt(ERROR_LENGTH - 1));
  return `${text.slice(0, splitsPair ? ERROR_LENGTH - 1 : ERROR_LENGTH)}…`;
}

/** What the run that began last says it is doing. */
export function liveActivityLine(messages: readonly LiveMessage[]): string | undefined {
  const last = messages.findLast(({ id }) => isStreamingMessageId(id))?.blocks.at(-1);
  if (last?.kind !== "progress" || !last.activity) return undefined;
  return last.text.trim() || undefined;
}

/** Leaves the steps and the activity of runs at work, and takes out the text they are writing. */
export function stripLiveStreamingProgress<M extends LiveMessage>(messages: M[]): M[] {
  const stripped = messages.flatMap((message) => {
    if (!isStreamingMessageId(message.id)) return [message];
    const blocks = message.blocks.filter(
      (block) => block.kind !== "text" && (block.kind !== "progress" || block.activity),
    );
    if (blocks.length === message.blocks.length) return [message];
    return blocks.length > 0 ? [{ ...message, blocks }] : [];
  });
  const same =
    stripped.length === messages.length &&
    stripped.every((message, at) => message === messages[at]);
  return same ? messages : stripped;
}

export function withLiveStreamingProgress<S extends { messages: LiveMessage[] }>(
  snapshot: S | undefined,
  streaming: boolean,
): S | undefined {
  if (!snapshot || streaming) return snapshot;
  const messages = stripLiveStreamingProgress(snapshot.messages);
  return messages === snapshot.messages ? snapshot : { ...snapshot, messages };
}
