/** Messages as the agent reads them: its conversation so far, and the turn that it answers. */
import { isAttachmentImageMimeType } from "@/contract/thread/attachments";
import type { MessageBlock } from "@/contract/thread/messageBlocks";
import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import type { Run } from "@/contract/thread/snapshots";
import { inWords, wordsOf } from "../thread/blockWords";

export const blocksToAgentHistoryText = (blocks: readonly MessageBlock[]): string =>
  inWords(blocks, (block) => wordsOf(block).told(block));

interface PromptAttachment {
  name: string;
  mimeType: string;
  size: number;
}

/** What the user's turn says. Images go to the model as images, and need no words. */
export function promptTextForAttachments(
  text: string | undefined,
  attachments: readonly PromptAttachment[],
): string {
  const files = attachments
    .filter(({ mimeType }) => !isAttachmentImageMimeType(mimeType))
    .map(({ name, mimeType, size }) => {
      return `User attached file ${JSON.stringify(name)} (${mimeType}, ${size} bytes).`;
    });
  return [text?.trim(), ...files].filter(Boolean).join("\n\n") || "See attached files.";
}

const STARTED_BY_USER: readonly string[] = ["user", "messaging", "reaction"];

/** The user's message that started a run, for the runs that a message starts. */
export function userTurnMessageForRun<M extends Pick<ThreadMessage, "id" | "role" | "runId">>(
  trigger: Run["trigger"],
  runId: string,
  messages: readonly M[],
  messageId?: string,
): M | undefined {
  if (!STARTED_BY_USER.includes(trigger)) return undefined;
  return messages.find(
    ({ id, role, runId: startedRun }) =>
      role === "user" && (messageId === undefined ? startedRun === runId : id === messageId),
  );
}
