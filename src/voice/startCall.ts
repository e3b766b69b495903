import { isChildSessionActive } from "@/client/session/childSession";
import { currentSessionGeneration } from "@/client/session/sessionGeneration";
import type { CallOptions } from "./call/Call";

/**
 * Calls a bot. Gives the id of the call, or nothing when another session has begun since the user
 * asked for it, or a child has the device by now.
 */
export async function startCall(
  options: CallOptions & { session?: number },
): Promise<string | undefined> {
  const { session = currentSessionGeneration(), ...call } = options;
  const { Call } = await import("./call/Call");
  const isWanted = session === currentSessionGeneration() && !isChildSessionActive();
  return isWanted ? new Call(call).id : undefined;
}
