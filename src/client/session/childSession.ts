/**
 * Whether a child is using the app. Meanwhile nothing is reported, and nothing of the parent's is
 * within reach.
 */
import { t } from "@/i18n/translate";
import { createStore } from "@/shared/state/store";

const active = createStore(false);

export const setChildSessionActive = active.set;
export const isChildSessionActive = active.get;
export const onChildSessionChange = active.subscribe;

/** For what the parent asked for but opens only after a wait, over whatever is on the screen by then. */
export function refuseToChild() {
  if (active.get()) throw new Error(t("Something went wrong. Try again."));
}

export const withoutChildSessionTelemetry = <E>(event: E): E | null =>
  active.get() ? null : event;
