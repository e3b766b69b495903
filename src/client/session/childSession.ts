/**
 * Whether a child is using the app. Meanwhile nothing is reported, and nothing of the parent's is
 * within reach.
 */
import { createStore } from "@/shared/state/store";

const active = createStore(false);

export const setChildSessionActive = active.set;
export const isChildSessionActive = active.get;
export const subscribeChildSession = active.subscribe;

export const withoutChildSessionTelemetry = <E>(event: E): E | null =>
  active.get() ? null : event;
