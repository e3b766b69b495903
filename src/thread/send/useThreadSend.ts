/** The way out of the chat: sends what the composer holds, stops the bot, and follows up both. */

import { router, useNavigation } from "expo-router";
import { type RefObject, useEffect, useEffectEvent, useRef, useState } from "react";
import { cancelFocusPrompt } from "@/client/chats/focusPrompt";
import { alertFailure } from "@/client/errors/alertFailure";
import { errorText } from "@/client/errors/errorText";
import { resumeLiveNotifications } from "@/client/notifications/liveNotifications";
import { subscribeDelivered } from "@/client/outbox/outboxStore";
import { settleComposer } from "@/client/outbox/settleComposer";
import type { UnsentSend, UnsentSendPayload } from "@/client/outbox/unsentSend";
import { prepareUnsentSends } from "@/client/outbox/unsentSends";
import type { useThreadFeedback } from "@/client/outbox/useThreadFeedback";
import { rpc } from "@/client/rpc/rpc";
import { currentApiBase } from "@/client/server/apiBase";
import { rememberPlace } from "@/client/server/place";
import { selectedSpaceId } from "@/client/server/selectedSpace";
import { loadSessionToken } from "@/client/session/sessionToken";
import { threadTargetOf } from "@/client/thread/threadTarget";
import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import { t } from "@/i18n/translate";
import { previewMessageText } from "@/messages/row/messagePreview";
import type { AnswerMessage, RosterBot } from "@/messages/types";
import { attachmentsForThread } from "@/shared/attachments/attachmentFiles";
import { type ComposerSendPlan, resolveComposerSendPlan } from "@/shared/composer/sendPlan";
import { isDurableMessage } from "@/shared/live/liveMessages";
import { couldTellSecret, questionAnsweredBy } from "@/shared/thread/answersInWords";
import { savedAskMessageIds } from "@/shared/thread/asks";
import { chatSettingsRoute } from "@/ui/header/chatTitle";
import { confirm } from "@/ui/sheets/confirm";
import type { ThreadAttachments } from "../attachments/useThreadAttachments";
import type { SlashActionId } from "../composer/ComposerPickers";
import type { ComposerHandle, ComposerSnapshot } from "../composer/ThreadComposer";
import type { ThreadHistory, ThreadListScroll } from "../types";
import { findSwitchTarget } from "./switchBot";
import { answerThreadMessage, type OpenThread, reactToMessage } from "./threadActions";

interface SendOptions extends OpenThread {
  history: ThreadHistory;
  /** As they are drawn. */
  visibleMessages: readonly ThreadMessage[];
  scroll: ThreadListScroll;
  feedback: ReturnType<typeof useThreadFeedback>;
  attachments: ThreadAttachments;
  mentionBots: readonly RosterBot[];
  showLatest: () => void;
  markCaughtUp: () => void;
  openBotChat: (bot: Pick<RosterBot, "id" | "name">, ring: boolean) => void;
}

export function useThreadSend(options: SendOptions) {
  const { botId, groupId, readOnly, feedback, refresh, isCurrentTarget, markCaughtUp } = options;
  const composerRef = useRef<ComposerHandle>(null);
  const reply = useReplyTargets(options);
  const { sending, stop } = useStop(options);
  const send = useSend({ ...options, composerRef, reply, sending });
  useDeliveredSends(options);

  const retry = (entry: UnsentSend) => {
    followOwnSend(options);
    void feedback.send(entry, true);
  };
  const answer: AnswerMessage = (...given) =>
    answerThreadMessage(
      { botId, groupId, readOnly, rpc, isCurrentTarget, refresh, markRead: markCaughtUp },
      ...given,
    );
  const runSlashAction = (id: SlashActionId) => {
    const route = id === "chat-settings" ? chatSettingsRoute({ groupId, botId }) : "/account";
    if (route) router.push(route);
  };
  return {
    composerRef,
    ...reply,
    sending,
    send,
    retry,
    stop,
    answer,
    runSlashAction,
    react: (...given: ReactGiven) => reactToMessage(options, ...given),
  };
}

type ReactGiven = Parameters<typeof reactToMessage> extends [unknown, ...infer Rest] ? Rest : never;

/** What the next message refers to. */
function useReplyTargets({ history }: SendOptions) {
  const [replyTarget, setReplyTarget] = useState<ThreadMessage>();
  const [replyQuote, setReplyQuote] = useState<string>();
  const [quoteTarget, setQuoteTarget] = useState<ThreadMessage>();
  // The chat may be cleared here or on another device, and with it what a reply was to be about.
  const isCleared = history.snap?.messages.length === 0;
  useEffect(() => {
    if (!isCleared) return;
    setReplyTarget(undefined);
    setReplyQuote(undefined);
    setQuoteTarget(undefined);
  }, [isCleared]);
  return { replyTarget, setReplyTarget, replyQuote, setReplyQuote, quoteTarget, setQuoteTarget };
}

type FollowedList = Pick<SendOptions, "markCaughtUp" | "history" | "scroll" | "showLatest">;

/** Whoever sends wants to see the end of the chat. */
function followOwnSend({ markCaughtUp, history, scroll, showLatest }: FollowedList) {
  const { pinnedAround, jumpScrollTarget } = history.slots;
  markCaughtUp();
  if (pinnedAround || jumpScrollTarget) showLatest();
  scroll.follow(scroll.behavior.onOwnSend());
}

interface Outgoing extends SendOptions {
  composerRef: RefObject<ComposerHandle | null>;
  reply: ReturnType<typeof useReplyTargets>;
  sending: boolean;
}

const failedToSend = (error: unknown) => alertFailure(t("Failed to send message"), error);

function useSend(options: Outgoing) {
  const isPreparing = useRef(false);
  const { botId, groupId, composerRef, attachments, feedback, reply } = options;

  /** Waits until the outbox can take a message. Meanwhile the user may have gone on writing. */
  const isOutboxReady = async (snapshot: ComposerSnapshot) => {
    isPreparing.current = true;
    try {
      await prepareUnsentSends();
    } catch (error) {
      failedToSend(error);
      return false;
    } finally {
      isPreparing.current = false;
    }
    const { clearComposer } = settleComposer(snapshot, composerRef.current?.snapshot());
    return clearComposer && options.isCurrentTarget(botId, groupId);
  };

  const deliver = async (snapshot: ComposerSnapshot, payload: UnsentSendPayload) => {
    if (!(await isOutboxReady(snapshot))) return;
    let entry: UnsentSend;
    try {
      entry = feedback.sendAttempt(payload);
    } catch (error) {
      return failedToSend(error);
    }
    composerRef.current?.reset();
    const sent = new Set(snapshot.attachmentIds);
    attachments.setPendingAttachments((pending) => pending.filter(({ id }) => !sent.has(id)));
    attachments.setAttachmentNotice(undefined);
    reply.setReplyTarget(undefined);
    reply.setReplyQuote(undefined);
    followOwnSend(options);
    await feedback.send(entry);
  };

  return async () => {
    const { readOnly, sending } = options;
    const isBlocked = readOnly || attachments.importingShare.current || sending;
    const snapshot = composerRef.current?.snapshot();
    if (isBlocked || isPreparing.current || !threadTargetOf(options) || !snapshot) return;

    const payload = payloadOf(options, snapshot);
    if (payload.plan.isNoOp) return;
    const other = requestedBot(options, payload);
    if (other) return options.openBotChat(other, false);
    if (!couldTellSecret(payload.plan.trimmed, drawnChat(options))) {
      return deliver(snapshot, payload);
    }
    const question = {
      title: t("Send this as a message?"),
      message: t("It stays readable in the chat. Enter codes and passwords under the question."),
      action: t("Send"),
    };
    confirm(question, () => deliver(snapshot, payload));
  };
}

/** The chat as it is drawn: nobody answers what they can't see. */
const drawnChat = ({ history, visibleMessages: messages }: SendOptions) => ({
  ...(history.snap ?? { run: null }),
  messages,
  open: history.showingSaved ? savedAskMessageIds(messages) : undefined,
});

/** The question that a text answers without being a reply, unless its answer is on the way. */
function answeredBy(options: SendOptions, plan: ComposerSendPlan): ThreadMessage | undefined {
  if (plan.rerouteGroupId !== null) return undefined;
  const onTheirWay = options.feedback.unsentSends.filter(({ state }) => state !== "refused");
  const answered = new Set(onTheirWay.map(({ payload }) => payload.replyTargetId));
  const chat = drawnChat(options);
  const messages = chat.messages.filter(({ id }) => !answered.has(id));
  const mentions = plan.mentionPayload.map(({ id }) => id);
  return questionAnsweredBy({ text: plan.trimmed, mentions }, { ...chat, messages });
}

/**
 * The message that a reply is about, as the service knows it. An answer that is still being written
 * has an id of this device only, and nobody could find it by that later.
 */
function storedTarget({ history, reply }: Outgoing): ThreadMessage | undefined {
  const { replyTarget } = reply;
  if (!replyTarget || isDurableMessage(replyTarget)) return replyTarget;
  const { runId } = replyTarget;
  const isAnswer = (message: ThreadMessage) =>
    message.role === "bot" && message.runId === runId && isDurableMessage(message);
  return runId ? history.snap?.messages.findLast(isAnswer) : undefined;
}

function payloadOf(options: Outgoing, snapshot: ComposerSnapshot): UnsentSendPayload {
  const { botId, groupId, attachments, reply } = options;
  const { replyQuote } = reply;
  const threadKey = groupId ?? botId ?? "";
  const pending = attachmentsForThread(attachments.pendingAttachments, threadKey);
  const plan = resolveComposerSendPlan({
    text: snapshot.promptText,
    mentions: snapshot.mentions,
    hasAttachments: pending.length > 0,
  });
  const reroutedToGroup = plan.rerouteGroupId !== null && plan.rerouteGroupId !== groupId;
  const groupTarget = plan.rerouteGroupId ?? groupId;
  const answered = reply.replyTarget ? storedTarget(options) : answeredBy(options, plan);
  return {
    originThreadKey: threadKey,
    displayText: snapshot.promptText,
    replyPreview: replyQuote || (answered ? previewMessageText(answered) : null),
    ...(botId && { initialBotTarget: botId }),
    ...(botId && !reroutedToGroup && { botTarget: botId }),
    ...(groupTarget && { groupTarget }),
    reroutedToGroup,
    plan,
    attachments: pending,
    ...(answered && { replyTargetId: answered.id }),
    replyQuote: replyQuote ?? null,
  };
}

/** "Switch me to Ada" opens her chat. With a file to send, it is a message like any other. */
function requestedBot({ botId, groupId, mentionBots }: Outgoing, payload: UnsentSendPayload) {
  if (groupId || payload.attachments.length > 0) return undefined;
  const bot = findSwitchTarget(payload.plan.trimmed, mentionBots);
  return bot && bot.id !== botId ? bot : undefined;
}

function useStop(options: SendOptions) {
  const { botId, groupId, readOnly, isCurrentTarget, refresh, feedback } = options;
  const [sending, setSending] = useState(false);
  const isHere = () => isCurrentTarget(botId, groupId);

  const refreshStopped = async () => {
    try {
      await refresh();
    } catch (error) {
      const detail = errorText(error, t("Failed to refresh"));
      const text = t("Work stopped, but the thread could not refresh: {detail}", { detail });
      if (isHere()) feedback.setError(text);
    }
  };
  const stop = async () => {
    const target = threadTargetOf(options);
    if (readOnly || !target || sending) return;
    setSending(true);
    try {
      await rpc("threads/stop", target);
      await refreshStopped();
    } catch (error) {
      if (isHere()) alertFailure(t("Failed to stop work"), error);
    } finally {
      setSending(false);
    }
  };
  return { sending, stop };
}

/** Messages arrive in their own time, also those that were written before this screen opened. */
function useDeliveredSends(options: SendOptions) {
  const navigation = useNavigation();
  const follow = useEffectEvent((payload: UnsentSendPayload) => {
    const { botId, groupId, isCurrentTarget, history, showLatest, refresh } = options;
    const isOpen = payload.originThreadKey === (groupId ?? botId) && navigation.isFocused();
    if (!isOpen) return;
    const { groupTarget, botTarget, plan } = payload;
    if (payload.reroutedToGroup && groupTarget) {
      const name = plan.rerouteGroupName ?? t("Group");
      router.push({ pathname: "/group-thread", params: { groupId: groupTarget, name } });
    } else if (isCurrentTarget(botTarget, groupTarget)) {
      if (history.slots.pinnedAround) showLatest();
      refresh().catch(() => {});
    }
  });
  useEffect(
    () =>
      subscribeDelivered(({ payload }) => {
        if (payload.initialBotTarget) cancelFocusPrompt(payload.initialBotTarget);
        restartLiveNotifications().catch(() => {});
        follow(payload);
      }),
    [],
  );
}

/** An answer is on its way: the device should hear of it also when the app sleeps. */
async function restartLiveNotifications() {
  const isSamePlace = rememberPlace();
  const token = await loadSessionToken();
  if (!isSamePlace()) return;
  await resumeLiveNotifications(currentApiBase(), token, selectedSpaceId() ?? "");
}
