/** What of a message is drawn, judged by its blocks alone. */
import type { MessageBlock } from "@/contract/thread/messageBlocks";
import { isToolActivityBlock } from "@/shared/live/liveBlocks";

type Blocks = readonly MessageBlock[];
type Kind = MessageBlock["kind"];
type ChoiceBlock = Extract<MessageBlock, { kind: "choice" }>;

/**
 * Where a message draws each kind of block. Cards stand "below" its text or "between" the texts around
 * them, and an "event" alone in the middle of the chat.
 */
const PLACES = {
  text: "text",
  progress: "text",
  meta: "text",
  chart: "text",
  image: "attachment",
  file: "attachment",
  ask: "question",
  choice: "below",
  computer: "below",
  app_connect: "below",
  mcp_approval: "below",
  subagent: "between",
  child_bot: "between",
  cloud_agent: "between",
  handoff: "event",
  bot_message_sent: "event",
  bot_message_received: "event",
  channel_message: "event",
  steps: "nowhere",
  card: "nowhere",
  connect: "nowhere",
  voice_call: "nowhere",
  call_request: "nowhere",
  skill_draft: "nowhere",
  import_setup: "nowhere",
} as const satisfies Record<Kind, string>;

type Places = typeof PLACES;
type Place = Places[keyof Places];
export type KindAt<Wanted extends Place> = {
  [Each in keyof Places]: Places[Each] extends Wanted ? Each : never;
}[keyof Places];

export const standsAt =
  <Wanted extends Place>(...places: Wanted[]) =>
  (block: MessageBlock): block is Extract<MessageBlock, { kind: KindAt<Wanted> }> =>
    places.some((place) => place === (PLACES as Record<Kind, Place>)[block.kind]);

const isCard = standsAt("below");
const isEvent = standsAt("event");

/** Something that happened between bots or came from a channel. It stands in the middle. */
export const isCenteredAgentEvent = (blocks: Blocks) => blocks.some(isEvent);

/** The blocks that a bubble draws as one text, if there are any. */
export function messagePresentationSegments(blocks: Blocks) {
  const content = blocks.filter(
    (block) => !isCard(block) && !isToolActivityBlock(block) && block.kind !== "import_setup",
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
