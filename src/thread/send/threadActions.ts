/** What the user does to a message that is already in the chat: answers it, or reacts to it. */

import { newClientId } from "@/client/clientId";
import { alertFailure } from "@/client/errors/alertFailure";
import { rpc } from "@/client/rpc/rpc";
import { threadTargetOf } from "@/client/thread/threadTarget";
import type { ProcedureInput } from "@/contract/procedures/types";
import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import type { MessageReaction } from "@/contract/thread/replyValues";
import { t } from "@/i18n/translate";
import type { ThreadIds } from "@/messages/types";
import { currentCall } from "@/voice/call/callStore";
import type { IsCurrentTarget } from "../types";

export interface OpenThread extends ThreadIds {
  readOnly: boolean;
  isCurrentTarget: IsCurrentTarget;
  refresh: () => Promise<unknown>;
}

interface AnsweredThread extends OpenThread {
  rpc: typeof rpc;
  markRead: () => void;
}

/** Fails when the server refuses the answer: the question itself says so. */
export async function answerThreadMessage(
  thread: AnsweredThread,
  message: ThreadMessage,
  answer: string,
  fields?: ProcedureInput<"threads/answer">["fields"],
  dismiss?: boolean,
  remember?: boolean,
): Promise<void> {
  const { botId, groupId, readOnly, isCurrentTarget, refresh, markRead } = thread;
  const target = threadTargetOf(thread);
  const { id: messageId, runId } = message;
  if (readOnly || !target || !runId) return;
  markRead();
  currentCall()?.controls.takeBack(messageId);
  await thread.rpc("threads/answer", {
    ...target,
    runId,
    messageId,
    answer,
    ...(fields && { fields }),
    ...(remember === false && { remember }),
    ...(dismiss && { dismiss }),
  });
  if (isCurrentTarget(botId, groupId)) await refresh().catch(() => {});
}

/** True once the reaction is stored. Each call is a new wish, also for the same reaction. */
export async function reactToMessage(
  thread: OpenThread,
  message: ThreadMessage,
  reaction: MessageReaction,
): Promise<boolean> {
  const { botId, groupId, readOnly, isCurrentTarget, refresh } = thread;
  const target = threadTargetOf(thread);
  if (readOnly || !target) return false;
  const isHere = () => isCurrentTarget(botId, groupId);
  try {
    const input = { ...target, messageId: message.id, reaction, clientNonce: newClientId() };
    const { runIds } = await rpc("threads/react", input);
    if (runIds?.length && isHere()) await refresh().catch(() => {});
    return true;
  } catch (error) {
    if (isHere()) {
      alertFailure(t("Could not update reaction"), error);
    }
    return false;
  }
}
