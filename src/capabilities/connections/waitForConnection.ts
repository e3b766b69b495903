/** Asks again and again whether the user has finished connecting an app in the browser. */
import type { ProcedureReply } from "@/contract/procedures/types";

type Connection = ProcedureReply<"connections/complete">;

export type ConnectOutcome =
  | { status: "connected"; row: Connection }
  /** Nobody waits any more, or the connection is gone. */
  | { status: "aborted" }
  /** The user has not come back in time. */
  | { status: "pending" };

const PAUSE_MS = 2_000;

interface Waiting {
  signal: AbortSignal;
  isCurrent?: () => boolean;
  attempts: number;
}

export async function waitForConnection(
  connectionId: string,
  complete: (input: { connectionId: string }) => Promise<Connection>,
  { signal, isCurrent = () => true, attempts }: Waiting,
): Promise<ConnectOutcome> {
  const isStopped = () => signal.aborted || !isCurrent();
  for (let attempt = 0; attempt < attempts && !isStopped(); attempt++) {
    const row = await complete({ connectionId }).catch((error: { code?: unknown }) => {
      // Any other failure may be over by the next attempt.
      return error.code === "NOT_FOUND" ? "gone" : undefined;
    });
    if (isStopped() || row === "gone" || row?.status === "revoked") return { status: "aborted" };
    if (row?.status === "connected") return { status: "connected", row };
    await pause(signal);
  }
  return { status: isStopped() ? "aborted" : "pending" };
}

function pause(signal: AbortSignal): Promise<void> {
  return new Promise((resolve) => {
    const end = () => {
      clearTimeout(timer);
      signal.removeEventListener("abort", end);
      resolve();
    };
    const timer = setTimeout(end, PAUSE_MS);
    signal.addEventListener("abort", end);
  });
}
