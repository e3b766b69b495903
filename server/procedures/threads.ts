import { ORPCError } from "@orpc/server";
import { ATTACHMENT_MAX_COUNT } from "@/contract/thread/attachments";
import type { ThreadSnapshot } from "@/contract/thread/snapshots";
import { plainTextFromMarkdown } from "@/shared/text/plainText";
import { saidAnswer, writtenAnswer } from "@/shared/thread/answersInWords";
import { withoutMentions } from "@/shared/thread/groupMentions";
import { replyAttachment } from "@/shared/thread/replyPreview";
import { callIdFromClientNonce } from "@/shared/voice/callNonce";
import { startReplies } from "../bots/replies";
import type { Account } from "../world/Account";
import { closeCall } from "../world/calls";
import { fileBlock } from "../world/files";
import type { Block, Message } from "../world/records";
import type { Space } from "../world/Space";
import type { Thread } from "../world/Thread";
import { type Handlers, OK } from "./caller";

type Target = { botId?: string | undefined; groupId?: string | undefined };

function threadOf(space: Space, target: Target): Thread {
  const thread = space.thread(target);
  if (thread) return thread;
  const message = target.groupId ? "Group not found" : "Tuvi not found";
  throw new ORPCError("NOT_FOUND", { message });
}

export function snapshotOf(space: Space, { botId, groupId }: Target): ThreadSnapshot {
  const thread = threadOf(space, { botId, groupId });
  const group = groupId && space.groups.get(groupId);
  const activeRuns = thread.runs.filter(({ completedAt }) => completedAt === null);
  return {
    ...thread.page(undefined, true),
    cursor: thread.cursor,
    ...(botId && { botId }),
    ...(group && { groupId, groupName: group.name, members: space.shownGroup(group).members }),
    run: activeRuns[0] ?? thread.lastFailure ?? null,
    activeRuns,
  };
}

function attachmentBlocks(account: Account, artifactIds: readonly string[]): Block[] {
  if (artifactIds.length > ATTACHMENT_MAX_COUNT) {
    const message = `A message holds at most ${ATTACHMENT_MAX_COUNT} attachments`;
    throw new ORPCError("BAD_REQUEST", { message });
  }
  return artifactIds.map((artifactId) => {
    const file = account.files.get(artifactId);
    if (!file) throw new ORPCError("NOT_FOUND", { message: "File not found." });
    return fileBlock(file);
  });
}

function replyPreview({ role, botId, blocks }: Message): Message["replyPreview"] {
  const said = blocks.flatMap((block) => ("text" in block ? [block.text] : [])).join(" ");
  const text = role === "bot" ? plainTextFromMarkdown(said) : said;
  const attachment = replyAttachment(blocks);
  return {
    role,
    ...(botId && { botId }),
    text: text.slice(0, 300),
    ...(attachment && { attachment }),
  };
}

/** A question that a run still waits with. The first answer counts, from whichever device. */
function openQuestion(thread: Thread, message: Message | undefined) {
  const run = thread.playing.find(({ record }) => record.id === message?.runId);
  const ask = message?.blocks.find((block) => block.kind === "ask");
  const isOpen = run?.record.status === "waiting_input" && ask?.status === "pending";
  return isOpen ? { run, ask } : undefined;
}

/** A message may answer the question of a run that waits. On a call, the app knows what was heard. */
function answerAsked(thread: Thread, message: Message, text: string, isOnCall: boolean) {
  const { run, ask } = openQuestion(thread, message) ?? {};
  const answer = ask && (isOnCall ? saidAnswer(ask, text, true) : writtenAnswer(ask, text));
  if (!run || answer === undefined) return undefined;
  run.answer(message.id, answer);
  return run.record;
}

export const threadProcedures: Handlers = {
  "threads/head": (target, { space }) => {
    const { id: threadId, cursor } = threadOf(space, target);
    return { threadId, cursor };
  },
  "threads/get": (target, { space }) => snapshotOf(space, target),
  "threads/messages": (input, { space }) => {
    const { before, around, includePeerRuns, includePeerReceipts, ...target } = input;
    const thread = threadOf(space, target);
    if (!around) return thread.page(before, includePeerRuns || includePeerReceipts);
    const at = thread.messages.findIndex(
      ({ id, seq }) => id === around.messageId || (around.seq !== undefined && seq >= around.seq),
    );
    if (at < 0 && around.messageId)
      throw new ORPCError("NOT_FOUND", { message: "Message not found" });
    return thread.around(at < 0 ? thread.messages.length - 1 : at);
  },
  "threads/subscribe": ({ cursor, ...target }, { space, signal }) =>
    threadOf(space, target).follow(cursor, signal),
  "threads/send": (input, { account, space }) =>
    account.once(input.clientNonce, () => {
      const { botId, groupId, text, replyToMessageId, replyQuote } = input;
      const thread = threadOf(space, { botId, groupId });
      const repliedTo = thread.messages.find(({ id }) => id === replyToMessageId);
      const callId = callIdFromClientNonce(input.clientNonce);
      const message = thread.add({
        role: "user",
        ...(callId && { callId }),
        blocks: [
          ...attachmentBlocks(account, input.artifactIds ?? []),
          ...(text?.trim() ? [{ kind: "text" as const, text }] : []),
        ],
        ...(replyToMessageId && { replyToMessageId }),
        ...(replyQuote && { replyQuote }),
        ...(replyToMessageId && { replyPreview: repliedTo ? replyPreview(repliedTo) : null }),
      });
      thread.readThrough = message.seq;
      const mentions = (input.mentions ?? []).map((each) =>
        typeof each === "string" ? each : each.id,
      );
      const said = { message, mentions, botId, groupId };
      const members = (groupId && space.groups.get(groupId)?.members) || [];
      const words = withoutMentions(text ?? "", members);
      const asking = repliedTo && answerAsked(thread, repliedTo, words, callId !== undefined);
      const runs = asking ? [asking] : startReplies({ account, space, thread }, said);
      const [first] = runs;
      const { id: runId = message.id, taskId = message.id } = first ?? {};
      // By its run, what the bot is writing belongs to the call before it is stored.
      if (callId) thread.update(message.id, (stored) => ({ ...stored, runId }));
      return { taskId, runId, seq: message.seq, runIds: runs.map(({ id }) => id) };
    }),
  "threads/endCall": ({ botId, callId }, { space }) => {
    closeCall(threadOf(space, { botId }), botId, callId);
    return OK;
  },
  "threads/react": ({ messageId, reaction, clientNonce, ...target }, { account, space }) =>
    account.once(clientNonce, () => {
      const blocks: Block[] = [{ kind: "text", text: reaction }];
      threadOf(space, target).add({ role: "user", blocks, replyToMessageId: messageId });
      return OK;
    }),
  "threads/stop": (target, { space }) => {
    threadOf(space, target).stop();
    return OK;
  },
  "threads/answer": ({ messageId, answer, fields, dismiss, remember, ...target }, { space }) => {
    const thread = threadOf(space, target);
    const question = openQuestion(
      thread,
      thread.messages.find(({ id }) => id === messageId),
    );
    if (!question)
      throw new ORPCError("CONFLICT", { message: "This prompt is no longer awaiting an answer" });
    question.run.answer(messageId, answer || (fields ? "login" : ""), {
      ...(dismiss && { dismissed: true }),
      ...(remember === false && { remembered: false }),
    });
    return OK;
  },
  "threads/clear": (target, { space }) => {
    threadOf(space, target).clear();
    return OK;
  },
  "threads/markRead": (target, { space }) => {
    const thread = threadOf(space, target);
    const unreadAfterSeq = thread.unread ? thread.readThrough : null;
    thread.readThrough = thread.cursor;
    return { ok: true, unreadAfterSeq: unreadAfterSeq === -1 ? 0 : unreadAfterSeq };
  },
  "threads/markUnread": ({ messageId, ...target }, { space }) => {
    const thread = threadOf(space, target);
    const from =
      thread.messages.find(({ id }) => id === messageId) ??
      thread.messages.findLast(({ role }) => role === "bot");
    if (from) thread.readThrough = from.seq - 1;
    return OK;
  },
};
