/** What a bot asks of the user: an answer, a secret, or the approval of an action. */

import type { MessageBlock } from "@/contract/thread/messageBlocks";
import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import type { Run } from "@/contract/thread/snapshots";
import { plainWords } from "../text/seenText";

export type AskBlock = Extract<MessageBlock, { kind: "ask" }>;
type AskAction = NonNullable<AskBlock["actions"]>[number];

export interface Conversation {
  messages: readonly Pick<ThreadMessage, "id" | "runId" | "blocks">[];
  run: Run | null;
  activeRuns?: readonly Run[] | undefined;
}

/** Titles arrive with these characters escaped: the inside of a pattern's character class. */
const CARD_TITLE_ESCAPED_CHARACTERS = String.raw`\\${"`"}*_\[\]<>~|`;
const ESCAPED = new RegExp(`\\\\([${CARD_TITLE_ESCAPED_CHARACTERS}])`, "g");
export const plainAskTitle = (text: string) => plainWords(text.replace(ESCAPED, "$1"));

export function isSecretAskBlock(block: MessageBlock): block is AskBlock {
  return block.kind === "ask" && block.input === "secret" && !block.approvalEffectId;
}

export function isApprovalAskBlock(block: MessageBlock): block is AskBlock {
  if (block.kind !== "ask" || !block.approvalEffectId) return false;
  const ids = (block.actions ?? []).map(({ id }) => id);
  return (
    ids.includes("allow") &&
    ids.includes("deny") &&
    ids.every((id) => id === "allow" || id === "always" || id === "deny")
  );
}

/** Whether an answer lets a bot act, or changes how it works. */
export const wantsLeave = ({ approvalEffectId, instructionUpdate }: AskBlock): boolean =>
  approvalEffectId !== undefined || instructionUpdate !== undefined;

export const isOpenAsk = (block: MessageBlock): block is AskBlock =>
  block.kind === "ask" && block.status !== "answered";

export function answerableAskMessageIds(conversation: Conversation | undefined): Set<string> {
  return askMessageIds(conversation, () => true, isOpenAsk);
}

/** The newest question that waits for an answer, whatever was said since, and of whichever bot. */
export function openAskMessageId(
  conversation: Conversation | undefined,
  open: ReadonlySet<string> = answerableAskMessageIds(conversation),
): string | null {
  return conversation?.messages.findLast(({ id }) => open.has(id))?.id ?? null;
}

/**
 * What the device keeps of a chat knows no runs. There, whatever was asked since the user last wrote
 * most likely still waits for an answer, and the server refuses one that comes too late.
 */
export function savedAskMessageIds(
  messages: readonly Pick<ThreadMessage, "id" | "role" | "blocks">[],
): Set<string> {
  const written = messages.findLastIndex(({ role }) => role === "user");
  const asking = messages.slice(written + 1).filter(({ blocks }) => blocks.some(isOpenAsk));
  return new Set(asking.map(({ id }) => id));
}

/** Only the user who started a run may turn down the secrets that it asks for. */
export function dismissableAskMessageIds(
  conversation: Conversation | undefined,
  userId: string | undefined,
): Set<string> {
  if (!userId) return new Set();
  return askMessageIds(
    conversation,
    (run) => run.userId === userId,
    (block) => isOpenAsk(block) && isSecretAskBlock(block),
  );
}

function askMessageIds(
  conversation: Conversation | undefined,
  counts: (run: Run) => boolean,
  open: (block: MessageBlock) => boolean,
): Set<string> {
  if (!conversation) return new Set();
  const { messages, run } = conversation;
  const runs = conversation.activeRuns ?? (run ? [run] : []);
  const waiting = new Set(
    runs.filter((each) => each.status === "waiting_input" && counts(each)).map(({ id }) => id),
  );
  const asking = messages.filter(
    ({ runId, blocks }) => runId !== undefined && waiting.has(runId) && blocks.some(open),
  );
  return new Set(asking.map(({ id }) => id));
}

export function resolveAskChoice(
  answer: string,
  actions: readonly AskAction[] | undefined,
): AskAction | undefined {
  const given = answer.trim();
  if (!given || !actions) return undefined;
  const label = given.toLowerCase();
  return (
    actions.find(({ id }) => id === given) ??
    actions.find((action) => action.label.trim().toLowerCase() === label)
  );
}

export function selectedAskActionLabel(
  answer: string,
  actions: readonly AskAction[] | undefined,
): string {
  return resolveAskChoice(answer, actions)?.label ?? answer;
}
