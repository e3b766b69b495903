/** What a message's row needs to know of the rest of the chat. */
import type { GroupMember } from "@/contract/bots/groups";
import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import type { Run } from "@/contract/thread/snapshots";
import { t } from "@/i18n/translate";
import { speakerNameFor } from "@/messages/row/messagePreview";
import type { RosterBot } from "@/messages/types";
import { isStreamingMessageId } from "@/shared/live/liveMessages";
import { isRunWaitingOnUser } from "@/shared/runs/runStatus";

interface Speakers {
  members: readonly GroupMember[] | undefined;
  bots: readonly RosterBot[];
  displayName: string;
}

/** Whom a reply answers. What the server remembers of that message counts more than its copy here. */
export function replyAuthor(
  { replyPreview }: Pick<ThreadMessage, "replyPreview">,
  target: Pick<ThreadMessage, "role" | "botId"> | undefined,
  { members, bots, displayName }: Speakers,
): string {
  if ((replyPreview?.role ?? target?.role) === "user") return t("You");
  const botId = replyPreview?.botId ?? target?.botId;
  const named = speakerNameFor(bots, members, botId);
  return named || displayName || t("Bot");
}

/** In a bot's own chat, the message that it is writing carries its dot. */
export function rowActivity(
  message: Pick<ThreadMessage, "id" | "role" | "botId">,
  chat: {
    inGroup: boolean;
    botId: string | undefined;
    members: readonly GroupMember[] | undefined;
    currentBot: Pick<RosterBot, "id" | "color"> | undefined;
  },
): { activityBotId?: string; activityColor?: string } {
  const activityBotId = message.botId ?? chat.botId;
  const isLive = message.role === "bot" && isStreamingMessageId(message.id);
  if (chat.inGroup || !isLive || !activityBotId) return {};
  const member = chat.members?.find(({ botId }) => botId === activityBotId);
  const own = chat.currentBot?.id === activityBotId ? chat.currentBot : undefined;
  const activityColor = member?.color ?? own?.color;
  return { activityBotId, ...(activityColor !== undefined && { activityColor }) };
}

export function runsWaitingForUser(chat: {
  run: Run | null;
  activeRuns?: readonly Run[] | undefined;
}): Set<string> {
  const runs = [chat.run, ...(chat.activeRuns ?? [])];
  return new Set(runs.flatMap((run) => (run && isRunWaitingOnUser(run.status) ? [run.id] : [])));
}
