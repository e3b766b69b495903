import { currentSessionGeneration } from "@/client/session/sessionGeneration";
import type { CallOptions } from "./call/Call";

/**
 * Calls a bot. Gives the id of the call, or nothing when another session has begun since the user
 * asked for it.
 */
export async function startCall(
  options: CallOptions & { session?: number },
): Promise<string | undefined> {
  const { session = currentSessionGeneration(), ...call } = options;
  const { Call } = await import("./call/Call");
  return session === currentSessionGeneration() ? new Call(call).id : undefined;
}
