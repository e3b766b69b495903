/** Which one layout a message takes, and the words that its blocks come with. */
import type { MessageBlock } from "@/contract/thread/messageBlocks";
import { t } from "@/i18n/translate";
import { isApprovalAskBlock, selectedAskActionLabel } from "@/shared/thread/asks";
import { isPeerBlock } from "@/shared/thread/peerReplies";
import type { Tokens } from "@/ui/tokens/tokens";
import { type KindAt, standsAt } from "../transcript/presentation";
import type { MessageRowProps, UserBubbleColors } from "../types";

export type BlockOf<Kind extends MessageBlock["kind"]> = Extract<MessageBlock, { kind: Kind }>;
type Blocks = readonly MessageBlock[];

export const blocksOf = <Kind extends MessageBlock["kind"]>(blocks: Blocks, kind: Kind) =>
  blocks.filter((block): block is BlockOf<Kind> => block.kind === kind);

export type SpecialBlock = BlockOf<KindAt<"between">>;
export const isSpecialMessageBlock = standsAt("between");

export interface BlockRun {
  key: string;
  special?: SpecialBlock;
  blocks: MessageBlock[];
}

/** Cuts a message around its special blocks, and keeps the order. */
export function blockRuns(blocks: Blocks): BlockRun[] {
  const runs: BlockRun[] = [];
  blocks.forEach((block, at) => {
    const last = runs.at(-1);
    if (isSpecialMessageBlock(block)) {
      const key = block.kind === "subagent" ? block.agentId : `${block.kind}:${at}`;
      runs.push({ key, special: block, blocks: [block] });
    } else if (last && !last.special) {
      last.blocks.push(block);
    } else {
      runs.push({ key: `text:${at}`, blocks: [block] });
    }
  });
  return runs;
}

export type BubbleLayout =
  | { kind: "undo"; undo: { botId: string; versionId: string; instructions: string } }
  | { kind: "question" | "approval"; ask: BlockOf<"ask"> }
  | { kind: "handoff"; handoff: BlockOf<"handoff"> }
  | { kind: "peer"; receipt: BlockOf<"bot_message_sent" | "bot_message_received"> }
  | { kind: "channel"; relayed: BlockOf<"channel_message"> }
  | { kind: "connections" | "attachments" | "text" };

/** The first rule that fits decides for the whole run; what it has no place for is not drawn. */
export function bubbleLayout(blocks: Blocks): BubbleLayout {
  const asks = blocksOf(blocks, "ask");
  const changed = asks.find((ask) => ask.instructionUpdate?.undoVersionId)?.instructionUpdate;
  if (changed?.undoVersionId) {
    const { botId, undoVersionId: versionId, after: instructions } = changed;
    return { kind: "undo", undo: { botId, versionId, instructions } };
  }
  const question = asks.find(({ actions }) => !actions?.length);
  if (question) return { kind: "question", ask: question };
  const [handoff] = blocksOf(blocks, "handoff");
  if (handoff) return { kind: "handoff", handoff };
  const receipt = blocks.find(isPeerBlock);
  if (receipt) return { kind: "peer", receipt };
  const [relayed] = blocksOf(blocks, "channel_message");
  if (relayed) return { kind: "channel", relayed };
  if (blocks.every(({ kind }) => kind === "app_connect" || kind === "mcp_approval")) {
    return { kind: "connections" };
  }
  const [ask] = asks;
  if (ask) return { kind: "approval", ask };
  const hasAttachment = blocks.some(({ kind }) => kind === "image" || kind === "file");
  return { kind: hasAttachment ? "attachments" : "text" };
}

/** What came of a question that has been answered. */
export function askOutcome(ask: BlockOf<"ask">): string {
  const { answer, actions, instructionUpdate } = ask;
  if (instructionUpdate) return answer === "deny" ? t("Dismissed") : t("Allowed once");
  if (!answer) return t("Answered");
  if (isApprovalAskBlock(ask)) {
    const outcome = actions?.find(({ id }) => id === answer)?.outcome;
    if (outcome) return outcome === "created" ? t("Created") : t("Cancelled");
    if (answer === "allow") return t("Allowed once");
    if (answer === "always") return t("Always allowed");
    if (answer === "deny") return t("Denied");
  }
  return t("Answered: {answer}", { answer: selectedAskActionLabel(answer, actions) });
}

/** On the badge of a file: at most five letters of what stands behind its last point. */
export function fileBadge(name: string): string {
  const at = name.lastIndexOf(".");
  return at < 0 ? "" : name.slice(at + 1, at + 6).toUpperCase();
}

/** Nothing for a bot that is neither in the space nor in the group. */
export const knownBotColor = (
  { bots, members }: Pick<MessageRowProps, "bots" | "members">,
  botId: string,
): string | undefined =>
  bots.find(({ id }) => id === botId)?.color ??
  members?.find((member) => member.botId === botId)?.color;

/** The palette, with the user's own bubbles in other colours where a screen wants them. */
export const withUserBubble = (palette: Tokens, colors: UserBubbleColors | undefined): Tokens =>
  colors
    ? { ...palette, chatUser: colors.background, chatUserForeground: colors.foreground }
    : palette;
