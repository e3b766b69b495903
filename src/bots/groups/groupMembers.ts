/**
 * The members as the user wants them, when another device has changed them since: what was added or
 * taken out here is added or taken out there.
 */
export function mergedMembers(
  before: readonly string[],
  picked: readonly string[],
  now: readonly string[],
): readonly string[] {
  if (now.join() === before.join()) return picked;
  const wasIn = new Set(before);
  const kept = now.filter((id) => picked.includes(id) || !wasIn.has(id));
  return [...kept, ...picked.filter((id) => !wasIn.has(id) && !kept.includes(id))];
}
