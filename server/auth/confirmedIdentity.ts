/** Sessions whose user has proved something a moment ago. */
const COUNTS_FOR_MS = 10 * 60_000;

function recentSessions() {
  const provedAt = new Map<string, number>();
  return {
    add: (sessionId: string) => void provedAt.set(sessionId, Date.now()),
    has: (sessionId: string) => Date.now() - (provedAt.get(sessionId) ?? 0) < COUNTS_FOR_MS,
  };
}

/** Sessions whose users have proved who they are. Sensitive procedures ask for that. */
export const confirmedIdentity = recentSessions();
/** Sessions whose users have signed in again at the other service. */
export const signedInAgain = recentSessions();
