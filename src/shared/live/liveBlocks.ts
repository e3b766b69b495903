/**
 * Folds what a run streams into the blocks of its one live message: committed text, counted tool
 * steps, and at the end the sentence that is still being written. It runs for every token, so a
 * `delta` touches the last block only and never walks the text again.
 */
import type { MessageBlock } from "@/contract/thread/messageBlocks";
import { toolLabel } from "./toolLabels";

type Progress = Extract<MessageBlock, { kind: "progress" }>;
type Step = Extract<MessageBlock, { kind: "steps" }>["steps"][number];

export type ProgressPayload = Readonly<Record<string, unknown>>;
export type LiveUpdate =
  { type: "progress"; payload: ProgressPayload } | { type: "tool"; name: string };

export function reduceLiveMessageBlocks(
  before: readonly MessageBlock[],
  update: LiveUpdate,
  locale?: string,
): MessageBlock[] {
  const starting = update.type === "progress" && update.payload.reset === true;
  const blocks = starting ? withoutText(before, locale) : before;
  const live = trailingProgress(blocks);
  const head = live ? blocks.slice(0, -1) : [...blocks];

  const text = update.type === "tool" ? (live?.text ?? "") : uncommittedText(head, live, update);
  const activity =
    update.type === "tool" ? live?.activity === true : update.payload.activity === true;
  const pending = live?.pendingToolNames ?? [];
  const tools = update.type === "tool" ? [...pending, update.name] : pending;

  if (tools.length > 0 && endsSentence(text)) {
    const committed = activity ? head : appendTextSegment(head, text);
    return countTools(committed, tools, locale);
  }
  if (text || tools.length > 0) head.push(progressBlock(text, activity, tools));
  return head;
}

function progressBlock(text: string, activity: boolean, tools: string[]): Progress {
  return {
    kind: "progress",
    text,
    ...(activity && { activity: true as const }),
    ...(tools.length > 0 && { pendingToolNames: tools }),
  };
}

/** A `text` repeats everything since the last reset; the part already committed is skipped. */
function uncommittedText(
  head: readonly MessageBlock[],
  live: Progress | undefined,
  { payload }: Extract<LiveUpdate, { type: "progress" }>,
): string {
  if (typeof payload.delta === "string") return (live?.text ?? "") + payload.delta;
  const committed = head.reduce((length, block) => length + (liveText(block)?.length ?? 0), 0);
  return progressMessageText(payload).slice(committed);
}

/** The text starts over; the tools that waited for its end are counted now. */
function withoutText(blocks: readonly MessageBlock[], locale?: string): MessageBlock[] {
  const waiting = trailingProgress(blocks)?.pendingToolNames ?? [];
  const steps = blocks.filter((block) => liveText(block) === undefined);
  return countTools(steps, waiting, locale);
}

function countTools(blocks: MessageBlock[], names: readonly string[], locale?: string) {
  return names.reduce((counted, name) => appendToolCallSegment(counted, name, locale), blocks);
}

function trailingProgress(blocks: readonly MessageBlock[]): Progress | undefined {
  const last = blocks.at(-1);
  return last?.kind === "progress" ? last : undefined;
}

function liveText(block: MessageBlock): string | undefined {
  return block.kind === "text" || block.kind === "progress" ? block.text : undefined;
}

export function liveMessageText(blocks: readonly MessageBlock[]): string {
  return blocks.map((block) => liveText(block) ?? "").join("");
}

export function progressMessageText(payload: ProgressPayload, previous = ""): string {
  if (typeof payload.delta === "string") return previous + payload.delta;
  return payload.text === undefined || payload.text === null ? "" : String(payload.text);
}

const CLOSING = new Set(['"', "'", "\u201D", "\u2019", ")", "]"]);

export function endsSentence(text: string): boolean {
  const trimmed = text.trimEnd();
  let end = trimmed.length;
  while (end > 0 && CLOSING.has(trimmed.charAt(end - 1))) end -= 1;
  return trimmed === "" || ".!?".includes(trimmed.charAt(end - 1) || " ");
}

export function appendTextSegment(blocks: readonly MessageBlock[], text: string): MessageBlock[] {
  const last = blocks.at(-1);
  if (!text) return [...blocks];
  if (last?.kind !== "text") return [...blocks, { kind: "text", text }];
  return [...blocks.slice(0, -1), { ...last, text: last.text + text }];
}

export function appendToolCallSegment(
  blocks: readonly MessageBlock[],
  name: string,
  locale?: string,
): MessageBlock[] {
  const last = blocks.at(-1);
  const counted = last?.kind === "steps" ? last.steps : [];
  const head = last?.kind === "steps" ? blocks.slice(0, -1) : blocks;
  return [...head, { kind: "steps", steps: appendToolStep(counted, name, locale) }];
}

export function appendToolStep(steps: readonly Step[], name: string, locale?: string): Step[] {
  const label = toolLabel(name, locale);
  const last = steps.at(-1);
  if (last?.label !== label) return [...steps, { label, count: 1 }];
  return [...steps.slice(0, -1), { ...last, count: last.count + 1 }];
}

/** Puts a remark on the last call, which leaves the calls counted with it. */
export function noteLastToolStep(blocks: readonly MessageBlock[], note: string): MessageBlock[] {
  const at = blocks.findLastIndex((block) => block.kind === "steps");
  const block = blocks[at];
  const last = block?.kind === "steps" ? block.steps.at(-1) : undefined;
  if (block?.kind !== "steps" || !last) return [...blocks];
  const noted =
    last.count > 1
      ? [
          { ...last, count: last.count - 1 },
          { label: last.label, count: 1, note },
        ]
      : [{ ...last, note: last.note === undefined ? note : `${last.note}\n\n${note}` }];
  const noticed = { ...block, steps: [...block.steps.slice(0, -1), ...noted] };
  return [...blocks.slice(0, at), noticed, ...blocks.slice(at + 1)];
}

export function withoutLastToolStepNotes(
  blocks: readonly MessageBlock[],
  count: number,
): MessageBlock[] {
  let left = count;
  const withoutNote = (step: Step): Step => {
    if (left <= 0 || step.note === undefined) return step;
    left -= 1;
    const { note, ...rest } = step;
    return rest;
  };
  return [...blocks]
    .reverse()
    .map((block) =>
      left > 0 && block.kind === "steps"
        ? { ...block, steps: [...block.steps].reverse().map(withoutNote).reverse() }
        : block,
    )
    .reverse();
}

/** How often in a row a tool was called with the very same arguments. */
export function trackToolCallStreak(
  streak: { key: string; count: number },
  name: string,
  args: unknown,
): { key: string; count: number } {
  const key = `${name}:${JSON.stringify(args)}`;
  return { key, count: key === streak.key ? streak.count + 1 : 1 };
}

export function trackToolNameStreak(
  streak: { name: string; count: number },
  name: string,
): { name: string; count: number } {
  return { name, count: name === streak.name ? streak.count + 1 : 1 };
}

export function isToolActivityBlock(block: MessageBlock): boolean {
  return block.kind === "steps" || (block.kind === "progress" && block.activity === true);
}

/** Whether the bot is writing its reply right now. */
export function liveMessageComposing(blocks: readonly MessageBlock[]): boolean {
  const live = trailingProgress(blocks);
  if (!live || live.activity || live.pendingToolNames?.length) return false;
  return /\S/.test(live.text);
}
