/** Whether the server answered lately. Unsent messages leave when it comes back. */
import { createStore } from "@/shared/state/store";

const reachable = createStore(true);

export const isServerReachable = reachable.get;
export const subscribeServerReachable = reachable.subscribe;
export const noteServerReachable = reachable.set;
