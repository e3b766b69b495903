/** What of a message is drawn, judged by its blocks alone. */
import type { MessageBlock } from "@/contract/thread/messageBlocks";
import { isToolActivityBlock } from "@/shared/live/liveBlocks";

type Blocks = readonly MessageBlock[];
type ChoiceBlock = Extract<MessageBlock, { kind: "choice" }>;

const hasKind = (blocks: Blocks, kinds: readonly MessageBlock["kind"][]) =>
  blocks.some(({ kind }) => kinds.includes(kind));

/** Something that happened between bots or came from a channel. It stands in the middle. */
export const isCenteredAgentEvent = (blocks: Blocks) =>
  hasKind(blocks, ["handoff", "bot_message_sent", "bot_message_received", "channel_message"]);

const OWN_CARDS: readonly MessageBlock["kind"][] = [
  "app_connect",
  "choice",
  "computer",
  "import_setup",
];

/** The blocks that a bubble draws as one text, if there are any. */
export function messagePresentationSegments(blocks: Blocks) {
  const content = blocks.filter(
    (block) => !OWN_CARDS.includes(block.kind) && !isToolActivityBlock(block),
  );
  return content.length > 0 ? [{ kind: "content" as const, blocks: content }] : [];
}

export const DISMISSED_CHOICE_ANSWER_ID = "_dismissed";

export const hasVisibleMessagePresentation = (blocks: Blocks) =>
  blocks.some(
    (block) =>
      !isToolActivityBlock(block) &&
      block.kind !== "import_setup" &&
      !(block.kind === "choice" && block.answerId === DISMISSED_CHOICE_ANSWER_ID),
  );

/** Hides the open choices that the user has waved away on this device. */
export function applyLocalChoiceDismissals(
  blocks: MessageBlock[],
  questions: ReadonlySet<string>,
): MessageBlock[] {
  const isDismissed = (block: MessageBlock): block is ChoiceBlock =>
    block.kind === "choice" && block.answerId === undefined && questions.has(block.question);
  if (!blocks.some(isDismissed)) return blocks;
  return blocks.map((block) =>
    isDismissed(block) ? { ...block, answerId: DISMISSED_CHOICE_ANSWER_ID } : block,
  );
}

export const choiceCardOptions = ({ options, answerId }: ChoiceBlock) =>
  answerId === undefined ? options : options.filter(({ id }) => id === answerId);

/** The room between the edges of a chat. */
export const rowWidth = (columnWidth: number) => Math.max(0, columnWidth - 40);

/** Cards leave a tenth of the row free, like what a bot says. */
export const wideCardWidth = (columnWidth: number) => Math.floor(rowWidth(columnWidth) * 0.9);

export const threadCardWidth = (windowWidth: number) => Math.min(340, wideCardWidth(windowWidth));
