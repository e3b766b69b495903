/** The child's chat as its screen shows it, and the wait for the tutor's reply. */
import type { RunStatus } from "@/contract/base/records";
import { TUTOR_SUBJECTS } from "@/contract/kids/kidsValues";
import type { TutorBlock } from "@/contract/kids/tutorBlock";
import type { ProcedureReply } from "@/contract/procedures/types";
import { countFrom, oneOf, orNull, recordOf } from "../records/recordOf";
import { abortableDelay } from "../request/abort";
import { isActive } from "../runs/runStatus";
import {
  CHILD_CRISIS_TEXT,
  CHILD_REFUSAL_TEXT,
  CHILD_TRUSTED_ADULT_TEXT,
  CHILD_UNJUDGED_TEXT,
} from "./childTexts";
import type { ChildChat } from "./kidsApi";

export interface ChildChatItem {
  id: string;
  seq: number;
  from: "tuvi" | "child";
  text: string;
  /** Which step of the lesson this is. */
  tutor?: TutorBlock;
  /** Offers help by telephone. */
  crisis: boolean;
  refusal: boolean;
}

type ChatMessage = ProcedureReply<"kids/chat/get">["messages"][number];
type ShownMessage = Pick<ChatMessage, "id" | "seq" | "role" | "blocks">;

const CRISIS_TEXTS = [CHILD_CRISIS_TEXT, CHILD_UNJUDGED_TEXT];
const REFUSAL_TEXTS = [CHILD_REFUSAL_TEXT, CHILD_TRUSTED_ADULT_TEXT];

const isTutorBlock = recordOf<TutorBlock>({
  kind: oneOf(["tutor"]),
  stage: oneOf(["hint", "check", "answer"]),
  hintIndex: orNull(countFrom(0)),
  hintTotal: orNull(countFrom(1)),
  subject: orNull(oneOf(TUTOR_SUBJECTS)),
  checkResult: orNull(oneOf(["correct", "partly", "incorrect"])),
});

export function childChatItems(messages: readonly ShownMessage[]): ChildChatItem[] {
  return messages.filter(({ role }) => role !== "system").map(chatItem);
}

function chatItem({ id, seq, role, blocks }: ShownMessage): ChildChatItem {
  const text = blocks
    .flatMap((block) => (block.kind === "text" && typeof block.text === "string" ? block.text : []))
    .join("\n\n");
  const tutor = blocks.find(({ kind }) => kind === "tutor");
  const isTuvi = role === "bot";
  const isCrisis = blocks.some(({ kind }) => kind === "crisis") || CRISIS_TEXTS.includes(text);
  return {
    id,
    seq,
    from: isTuvi ? "tuvi" : "child",
    text,
    tutor: isTutorBlock(tutor) ? tutor : undefined,
    crisis: isTuvi && isCrisis,
    refusal: isTuvi && REFUSAL_TEXTS.includes(text),
  };
}

export const runIsActive = (run?: { status: RunStatus } | null): boolean => isActive(run?.status);

interface PollOptions {
  /** The place of the child's message whose reply is awaited. */
  sinceSeq: number;
  onUpdate(items: ChildChatItem[], pending: boolean): void;
  signal?: AbortSignal;
  intervalMs?: number;
  maxMs?: number;
  sleep?(ms: number): Promise<void>;
}

/** Reads the chat until the tutor has replied and rests, or the wait has become too long. */
export async function pollChatReply(
  chat: Pick<ChildChat, "get">,
  { sinceSeq, onUpdate, signal, intervalMs = 1_500, maxMs = 120_000, sleep }: PollOptions,
): Promise<ChildChatItem[]> {
  const pause = sleep ?? ((ms) => abortableDelay(ms, signal));
  const deadline = Date.now() + maxMs;
  let items: ChildChatItem[] = [];
  while (!signal?.aborted) {
    const { messages, run, activeRuns = [] } = await chat.get();
    items = childChatItems(messages);
    const hasReply = items.some(({ from, seq }) => from === "tuvi" && seq > sinceSeq);
    const pending = !hasReply || [run, ...activeRuns].some(runIsActive);
    onUpdate(items, pending);
    if (!pending || Date.now() >= deadline) break;
    await pause(intervalMs);
  }
  return items;
}
