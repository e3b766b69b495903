import { http } from "@/platform/http";

/**
 * Delivers crash reports from the app's own code. The reporting library's native part would keep and
 * send some by itself, past everything that is removed from a report before it leaves the device.
 */
type Envelope = [header: object, items: unknown[][]];

/** Enough for a bad minute without a connection. */
const MOST_WAITING = 20;
const DEADLINE_MS = 10_000;

export function crashEnvelopes(address: string) {
  const waiting: string[] = [];
  let delivery: Promise<void> = Promise.resolve();

  async function deliver() {
    for (let body = waiting[0]; body !== undefined; body = waiting[0]) {
      const signal = AbortSignal.timeout(DEADLINE_MS);
      const { status } = await http.fetch(address, { method: "POST", body, signal });
      // What the server refuses for good is done with; the rest goes along with the next report.
      if (status === 429 || status >= 500) return;
      waiting.shift();
    }
  }

  function startDelivery(): Promise<void> {
    delivery = delivery.then(deliver).catch(() => {});
    return delivery;
  }

  return {
    send: async ([header, items]: Envelope): Promise<object> => {
      const lines = [header, ...items.flat()];
      if (waiting.length < MOST_WAITING) {
        waiting.push(lines.map((line) => JSON.stringify(line)).join("\n"));
      }
      await startDelivery();
      return {};
    },
    /** Whether the server has everything, or had it when the time was over. */
    flush: async (timeoutMs?: number): Promise<boolean> => {
      const limit = timeoutMs ? new Promise((resolve) => setTimeout(resolve, timeoutMs)) : null;
      await Promise.race([startDelivery(), ...(limit ? [limit] : [])]);
      return waiting.length === 0;
    },
  };
}
