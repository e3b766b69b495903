/** Sessions whose user has just proved who they are. Sensitive procedures ask for one. */
const CONFIRMED_FOR_MS = 10 * 60_000;

const confirmedAt = new Map<string, number>();

export const confirmedIdentity = {
  add: (sessionId: string) => void confirmedAt.set(sessionId, Date.now()),
  has: (sessionId: string) => Date.now() - (confirmedAt.get(sessionId) ?? 0) < CONFIRMED_FOR_MS,
};
