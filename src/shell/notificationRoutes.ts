/** Which chat a notification or an app link means. Both may come from elsewhere, so nothing is taken on trust. */
import { isRecord } from "@/shared/records/recordOf";

export interface ChatRoute {
  pathname: "/thread" | "/group-thread";
  params: Record<string, string>;
}

type Data = Readonly<Record<string, unknown>>;

/** Some senders put their name before each key. */
function textIn(data: Data, key: string): string | undefined {
  const own = data[key];
  const value = typeof own === "string" ? own : data[`tuvi.${key}`];
  return (typeof value === "string" && value.trim()) || undefined;
}

/** A group wins over a bot when both are named. */
export function notificationOpenTarget(data: unknown): ChatRoute | null {
  if (!isRecord(data)) return null;
  const groupId = textIn(data, "groupId");
  const botId = groupId ? undefined : textIn(data, "botId");
  if (!groupId && !botId) return null;
  const params = {
    groupId,
    botId,
    threadId: textIn(data, "threadId"),
    spaceId: textIn(data, "spaceId"),
    name: textIn(data, "name"),
  };
  const given = Object.entries(params).filter((entry): entry is [string, string] => !!entry[1]);
  return { pathname: groupId ? "/group-thread" : "/thread", params: Object.fromEntries(given) };
}

/** A link such as tuvi://thread?botId=… */
export function notificationOpenTargetFromLink(link: string): ChatRoute | null {
  if (!URL.canParse(link)) return null;
  const { protocol, host, pathname, searchParams } = new URL(link);
  const word = (host || pathname.replace(/^\//, "")).replace(/\/$/, "");
  if (protocol !== "tuvi:" || (word !== "thread" && word !== "group-thread")) return null;
  const { groupId, botId, ...rest } = Object.fromEntries(searchParams);
  return notificationOpenTarget(word === "thread" ? { ...rest, botId } : { ...rest, groupId });
}

/** One tap on one delivery of a notification. */
export function occurrenceKey({ id, data }: { id: string; data: unknown }): string | undefined {
  if (!id) return undefined;
  const deliveryId = isRecord(data) && data.deliveryId;
  const delivery = typeof deliveryId === "string" && deliveryId.trim();
  return delivery ? `${id}\0${delivery}` : id;
}
