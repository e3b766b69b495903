/**
 * Who holds a bot's screen. Each lease carries a fence, a number that only grows, so that a holder
 * who comes late can't take the screen back from a newer one.
 */

export const screenLeaseId = (ownerId: string, fence: number): string => `${ownerId}:${fence}`;

export function parseScreenLeaseId(leaseId: string): { ownerId: string; fence: number } {
  const colon = leaseId.lastIndexOf(":");
  const fence = Number(leaseId.slice(colon + 1));
  return colon > 0 && Number.isInteger(fence) && fence >= 0
    ? { ownerId: leaseId.slice(0, colon), fence }
    : { ownerId: leaseId, fence: 0 };
}

/** Without a current lease the screen is free. */
export function canTakeScreenLease(current: string | undefined, candidate: string): boolean {
  if (!candidate) return false;
  if (!current || candidate === current) return true;
  return parseScreenLeaseId(candidate).fence > parseScreenLeaseId(current).fence;
}

export function canReleaseScreenLease(current: string | undefined, releaser: string): boolean {
  if (!releaser || !current || releaser === current) return true;
  const [held, released] = [current, releaser].map(parseScreenLeaseId);
  return held?.ownerId === released?.ownerId && Number(released?.fence) >= Number(held?.fence);
}
