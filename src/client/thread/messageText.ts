/** A message as plain text: to select, to copy, to read aloud. */
import type { MessageBlock } from "@/contract/thread/messageBlocks";
import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import { t } from "@/i18n/translate";
import { localizeStepLabel } from "@/shared/live/toolLabels";
import { messagingProviderLabel } from "@/shared/messaging/providers";
import { type AskBlock, wantsLeave } from "@/shared/thread/asks";

type Blocks = Pick<ThreadMessage, "blocks">;

const joined = (blocks: readonly MessageBlock[], text: (block: MessageBlock) => string) =>
  blocks.map(text).filter(Boolean).join("\n");

export const selectableMobileMessageText = ({ blocks }: Blocks) => joined(blocks, spokenText);
export const copyableMobileMessageText = (message: Blocks) =>
  selectableMobileMessageText(message).trim();
export const blockText = ({ blocks }: Blocks) => joined(blocks, describedText);

const ATTACHMENT = /^\[(?:image|file|chart): .*\]$/;

/** To be read aloud: who listens has no use for the names of attachments, and can't see any options. */
export const audibleText = ({ blocks }: Blocks) =>
  joined(blocks, audibleBlock)
    .split("\n")
    .map((line) => line.trim())
    .filter((line) => line && !ATTACHMENT.test(line))
    .join("\n");

function audibleBlock(block: MessageBlock): string {
  if (block.kind === "choice") {
    const options = block.options.map(({ letter, label }) => `${letter}: ${label}`);
    return [block.question, ...(block.answerId ? [] : options)].join("\n");
  }
  if (block.kind === "ask" && wantsLeave(block)) return leaveInFull(block);
  if (block.kind === "ask" && block.status !== "answered") {
    return [block.text, ...(block.actions ?? []).map(({ label }) => label)].join("\n");
  }
  return describedText(block);
}

/**
 * A yes is for all that is asked, also for what other texts are shortened by when they are read. It
 * needs no list of actions.
 */
const leaveInFull = ({ text, detail, instructionUpdate }: AskBlock) =>
  [text, detail, instructionUpdate?.after]
    .filter((part) => part !== undefined)
    .join("\n")
    .replace(/https?:\/\/(\S+)/g, (_, address: string) => address.replace(/[/?&=]+/g, " "))
    .replace(/[`~|[\]<>]+/g, " ");

/** What somebody said. Cards and files say nothing. */
function spokenText(block: MessageBlock): string {
  switch (block.kind) {
    case "channel_message":
      return `${block.fromLabel} (${messagingProviderLabel(block.provider, block.transport)}): ${block.text}`;
    case "text":
    case "progress":
    case "ask":
      return block.text;
    default:
      return "";
  }
}

const GONE: Record<string, string | undefined> = { archived: "Archived", deleted: "Deleted" };

function describedText(block: MessageBlock): string {
  switch (block.kind) {
    case "cloud_agent":
      return `${block.title}: ${block.status}${block.prUrl ? ` ${block.prUrl}` : ""}`;
    case "subagent":
      return `${block.name ?? "subagent"}: ${block.result || block.progress || block.task || ""}`;
    case "child_bot":
      return `${GONE[block.status] ?? "Bot"} ${block.name ?? ""}`;
    case "chart":
      return `[chart: ${block.name ?? "chart"}]`;
    case "image":
      return `[image: ${block.name ?? "attachment"}]`;
    case "file":
      return `[file: ${block.name ?? "attachment"}${block.size ? ` (${block.size} bytes)` : ""}]`;
    case "steps":
      return block.steps.map(stepText).join(", ");
    default:
      return spokenText(block) || looseText(block);
  }
}

function stepText({ label, count }: { label: string; count: number }): string {
  const name = t(localizeStepLabel(label, "en"));
  return count > 1 ? `${name} ×${count}` : name;
}

/** Some kinds carry a line of text, others a state. A newer server may send kinds unknown here. */
function looseText(block: MessageBlock): string {
  const { text, state } = block as { text?: unknown; state?: unknown };
  return String(text ?? state ?? "");
}
