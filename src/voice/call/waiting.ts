/** What waits in a chat for its user, who may not look there during a call. */
import type { MessageBlock } from "@/contract/thread/messageBlocks";
import type { ThreadSnapshot } from "@/contract/thread/snapshots";
import { isRunWaitingOnUser } from "@/shared/runs/runStatus";
import { answerableAskMessageIds, isSecretAskBlock } from "@/shared/thread/asks";
import { repliesInCall } from "@/shared/voice/voiceChats";

/** A secret is entered in the chat, and never said. */
export type Waiting = "secret" | "something" | null;

export function waitingIn(chat: ThreadSnapshot, callId: string): Waiting {
  const { messages, run, activeRuns = [] } = chat;
  const asked = answerableAskMessageIds(chat);
  if (messages.some(({ id, blocks }) => asked.has(id) && blocks.some(isForSecret))) return "secret";
  if ([run, ...activeRuns].some((each) => isRunWaitingOnUser(each?.status))) return "something";
  const lastOfUser = messages.findLast(({ role }) => role === "user")?.seq ?? -1;
  const waits = repliesInCall(messages, callId).some(({ blocks, seq }) =>
    blocks.some((block) => isOpenCard(block) || (seq > lastOfUser && isOpenChoice(block))),
  );
  return waits ? "something" : null;
}

const isForSecret = (block: MessageBlock) => isSecretAskBlock(block) && block.status !== "answered";
const isOpenCard = (block: MessageBlock) =>
  (block.kind === "app_connect" || block.kind === "mcp_approval") && block.status === "pending";
/** A user who talks on has chosen, or doesn't want to. */
const isOpenChoice = (block: MessageBlock) =>
  block.kind === "choice" && block.answerId === undefined;
