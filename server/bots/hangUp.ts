import { closeCall } from "../world/calls";
import type { Scene } from "./scene";

const FAREWELL = "It was nice to talk to you. Until next time.";

/** The bot ends the call, and says goodbye. */
export async function hangUp({ run, space, botId, callId }: Scene) {
  const thread = space.thread({ botId });
  if (!thread || !callId) return run.say("We are not on a call.");
  run.publish("thread.call.ended", { callId, farewell: FAREWELL });
  return closeCall(thread, botId, callId, FAREWELL);
}
