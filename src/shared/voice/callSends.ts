/** What was said in a call arrives before the end of the call does. */
export function createCallSendTracker() {
  const pending = new Map<string, Set<Promise<unknown>>>();
  return {
    /** Gives the function that takes the message out again. */
    track(callId: string, send: Promise<unknown>): () => void {
      const sends = pending.get(callId) ?? new Set();
      pending.set(callId, sends.add(send));
      return () => {
        sends.delete(send);
        if (sends.size === 0) pending.delete(callId);
      };
    },
    /** Never fails: nobody is left to hear of it. */
    async closeAfterSends(callId: string, close: () => Promise<unknown>): Promise<void> {
      await Promise.allSettled(pending.get(callId) ?? []);
      await close().catch(() => {});
    },
  };
}
