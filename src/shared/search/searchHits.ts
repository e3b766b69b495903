/** Tells the finds of a search apart, so that none is listed twice. */
import type { SearchHit } from "@/contract/thread/search";

/**
 * Missing parts become empty strings so that the others keep their places, and an id can't be
 * mistaken for one of another sort.
 */
export const searchHitListKey = (hit: SearchHit): string =>
  [hit.kind, hit.groupId || hit.botId, hit.messageId, hit.artifactId, hit.routineId, hit.url]
    .map((part) => part ?? "")
    .join("\0");

/**
 * Keeps the order, and of equal hits the first.
 */
export function dedupeSearchHits(hits: readonly SearchHit[]): SearchHit[] {
  const seen = new Set<string>();
  return hits.filter((hit) => {
    const key = searchHitListKey(hit);
    const isNew = !seen.has(key);
    seen.add(key);
    return isNew;
  });
}

export function searchHitThreadTarget({
  botId,
  groupId,
}: SearchHit): { botId: string } | { groupId: string } {
  // An empty id counts as missing. A hit with both ids, or with neither, throws.
  if (groupId && !botId) return { groupId };
  if (botId && !groupId) return { botId };
  throw new Error("Search hit must target exactly one of a bot or group");
}
