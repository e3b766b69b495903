/** Messages as the agent reads them: its conversation so far, and the turn that it answers. */
import { isAttachmentImageMimeType } from "@/contract/thread/attachments";
import type { MessageBlock } from "@/contract/thread/messageBlocks";
import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import type { Run } from "@/contract/thread/snapshots";
import { isSecretAskBlock } from "../thread/asks";

/** Names stay as they are stored, also those that no person gets to see. */
export function blocksToAgentHistoryText(blocks: readonly MessageBlock[]): string {
  return blocks.map(historyText).filter(Boolean).join("\n");
}

function historyText(block: MessageBlock): string {
  switch (block.kind) {
    case "chart":
      return `[chart: ${block.name}]`;
    case "image":
      return `[image: ${block.name}]`;
    case "file":
      return `[file: ${block.name} (${block.mimeType}, ${block.size} bytes)]`;
    case "bot_message_received":
      return `[from ${block.fromBotName}] ${block.text}`;
    case "bot_message_sent":
      return `[to ${block.toBotName}] ${block.text}`;
    case "handoff":
      return `[handoff ${block.fromBotId} -> ${block.toBotId}] ${block.text}`;
    case "ask":
      return askText(block);
    case "call_request":
      return callText(block);
    default:
      return "text" in block && typeof block.text === "string" ? block.text : "";
  }
}

function askText(block: Extract<MessageBlock, { kind: "ask" }>): string {
  const { text, status, answer, actions } = block;
  // A secret is for the service to use, and never for the model to read.
  if (status !== "answered" || !answer || isSecretAskBlock(block)) return text;
  return `${text}\nAnswer: ${actions?.find(({ id }) => id === answer)?.label ?? answer}`;
}

const CALL_OUTCOMES = {
  ringing: "still ringing",
  answered: "the user answered",
  declined: "the user declined it",
  missed: "the user did not answer",
};

function callText(block: Extract<MessageBlock, { kind: "call_request" }>): string {
  const { reason, status, opening } = block;
  const call = `[you called the user about: ${reason}; ${CALL_OUTCOMES[status]}]`;
  return status === "answered" ? `${call}\n${opening}` : call;
}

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
