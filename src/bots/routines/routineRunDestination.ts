import type { RoutineRun } from "@/contract/thread/runLists";

type Written = Pick<RoutineRun, "botId" | "groupId" | "messageId">;

/** The chat at the message that the run wrote, if it wrote one. */
export function routineRunDestination({ botId, groupId, messageId }: Written, name?: string) {
  if (!messageId) return undefined;
  if (groupId) return { pathname: "/group-thread", params: { groupId, messageId } };
  return { pathname: "/thread", params: { botId, messageId, ...(name && { name }) } };
}
