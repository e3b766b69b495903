/**
 * What the user sees of notifications while the app is open: none about the chat on screen, none
 * while a child uses the app, and none that stays once its chat has been read.
 */
import { liveNotifications } from "@/platform/liveNotifications";
import { notifications } from "@/platform/notifications";
import { isChildSessionActive, onChildSessionChange } from "../session/childSession";
import { resumeLiveNotifications } from "./liveNotifications";

export interface NotificationThreadTarget {
  botId?: string | undefined;
  threadId?: string | undefined;
  groupId?: string | undefined;
}

type NotificationData = Readonly<Record<string, unknown>>;

const member = (data: NotificationData, name: string) => data[name] ?? data[`tuvi.${name}`];

export function notificationTargetsThread(
  data: NotificationData | undefined,
  target: NotificationThreadTarget | null | undefined,
): boolean {
  if (!data || !target) return false;
  const threadId = member(data, "threadId");
  if (target.threadId && threadId) return threadId === target.threadId;
  const groupId = member(data, "groupId");
  if (target.groupId) return groupId === target.groupId;
  const botIds = [data.botId, data["tuvi.botId"]];
  return Boolean(target.botId) && !groupId && botIds.includes(target.botId);
}

let openThread: NotificationThreadTarget | null = null;
let configured = false;

export function configureForegroundNotifications() {
  if (configured) return;
  configured = true;
  notifications.setForegroundDecision(
    (data) =>
      data.kind !== "completion" &&
      !notificationTargetsThread(data, openThread) &&
      !isChildSessionActive(),
  );
  onChildSessionChange(() => void restWithChild());
}

/** The phone keeps what it was told last, also while no app runs. */
export const restWithChild = async () =>
  liveNotifications?.rest?.(isChildSessionActive()).catch(() => {});

/** What the native module accepted last; undefined while that is not certain. */
let confirmed: NotificationThreadTarget | null | undefined;
let inFlight = 0;
let calls = 0;

export async function setOpenNotificationThread(
  target: NotificationThreadTarget | null,
): Promise<void> {
  openThread = target;
  const known =
    confirmed !== undefined &&
    confirmed?.botId === target?.botId &&
    confirmed?.threadId === target?.threadId;
  if (!liveNotifications || (inFlight === 0 && known)) return;
  calls += 1;
  const own = calls;
  inFlight += 1;
  try {
    await liveNotifications.setOpenThread(target?.botId ?? null, target?.threadId ?? null);
    if (own === calls) confirmed = target;
  } catch (error) {
    confirmed = undefined;
    throw error;
  } finally {
    inFlight -= 1;
  }
}

export async function dismissThreadNotifications(target: NotificationThreadTarget): Promise<void> {
  if (!target.botId && !target.threadId && !target.groupId) return;
  const shown = await notifications.shown();
  const about = shown.filter(({ data }) => notificationTargetsThread(data, target));
  await Promise.all(about.map(({ id }) => notifications.dismiss(id)));
}

/** Follows the switch that silences a chat. */
export async function afterChatNotifyChange(
  apiBase: string,
  token: string,
  spaceId: string,
  { threadId, notify }: { threadId?: string; notify: boolean },
): Promise<void> {
  await resumeLiveNotifications(apiBase, token, spaceId).catch(() => {});
  if (!notify && threadId) await dismissThreadNotifications({ threadId }).catch(() => {});
}
