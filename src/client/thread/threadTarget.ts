/** A chat, as the server is asked about it: that of a group, or that with one bot. */
export type ThreadTarget = { botId: string } | { groupId: string };

interface Ids {
  botId?: string | null | undefined;
  groupId?: string | null | undefined;
}

export function threadTargetOf({ botId, groupId }: Ids): ThreadTarget | undefined {
  if (groupId) return { groupId };
  return botId ? { botId } : undefined;
}
