/** A message as plain text: to select, to copy, to read aloud. */
import type { MessageBlock } from "@/contract/thread/messageBlocks";
import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import { t } from "@/i18n/translate";
import { type AskBlock, plainAskTitle, wantsLeave } from "@/shared/thread/asks";
import { inWords, wordsOf } from "@/shared/thread/blockWords";

type Blocks = Pick<ThreadMessage, "blocks">;

export const selectableMobileMessageText = ({ blocks }: Blocks) => inWords(blocks, copiedText);
export const copyableMobileMessageText = (message: Blocks) =>
  selectableMobileMessageText(message).trim();
export const blockText = ({ blocks }: Blocks) => inWords(blocks, describedText);

const ATTACHMENT = /^\[(?:image|file|chart): .*\]$/;

/** To be read aloud: who listens has no use for the names of attachments, and can't see any options. */
export const audibleText = ({ blocks }: Blocks) =>
  inWords(blocks, audibleBlock)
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
    const answers = (block.actions ?? []).map(({ label }) => label);
    return [plainAskTitle(block.text), ...answers].join("\n");
  }
  return describedText(block);
}

/**
 * A yes is for all that is asked, also for what other texts are shortened by when they are read. It
 * needs no list of actions, and comes at the question mark: that is heard last.
 */
const leaveInFull = ({ text, detail, instructionUpdate }: AskBlock) =>
  [detail && withStars(detail), instructionUpdate?.after, withStars(plainAskTitle(text))]
    .filter((part) => part !== undefined)
    .join("\n")
    .replace(/https?:\/\//g, "")
    // Folders would be left out, and two files of one name sound the same.
    .replace(/\S+/g, (word) => (/\.\w/.test(word) ? word.replace(/\//g, "/ ") : word))
    .replace(/[`[\]]+|~~+/g, " ");

/** Two would be taken for emphasis, which only instructions have. */
const withStars = (text: string) => text.replace(/\*/g, " * ");

const copiedText = (block: MessageBlock) => wordsOf(block).copied(block);
const describedText = (block: MessageBlock) => wordsOf(block).described(block, t);
