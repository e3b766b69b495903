/** While a child uses the app nothing at all is reported. */
import { createStore } from "@/shared/state/store";

const active = createStore(false);

export const setChildSessionActive = active.set;
export const isChildSessionActive = active.get;

export const onChildSessionChange = (listener: (active: boolean) => void) =>
  active.subscribe(() => listener(active.get()));

export const withoutChildSessionTelemetry = <E>(event: E): E | null =>
  active.get() ? null : event;
