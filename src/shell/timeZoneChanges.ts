/** Starts the app anew for whoever has travelled, or all its times would be those of the old zone. */
import { isChildSessionActive } from "@/client/session/childSession";
import { appState } from "@/platform/appState";
import { scriptEngine } from "@/platform/scriptEngine";
import { deviceTimeZone } from "@/platform/timeZone";
import { updates } from "@/platform/updates";
import { currentCall } from "@/voice/call/callStore";

/** Neighbours often have zones of different names and the same time. */
function isSameTime(...zones: [string, string]): boolean {
  const now = new Date();
  const [one, other] = zones.map((timeZone) => now.toLocaleString("en", { timeZone }));
  return one === other;
}

/** Gives the function that ends it. */
export function watchTimeZone(): () => void {
  if (!scriptEngine.keepsTimeZone) return () => {};
  let known: string | undefined;
  return appState.subscribe((state) => {
    const zone = deviceTimeZone();
    known ??= zone;
    if (state !== "active" || !known || !zone || zone === known || isSameTime(zone, known)) return;
    // It would end a call, and take a child into the parent's account.
    if (currentCall() || isChildSessionActive()) return;
    updates.reload("time-zone").catch(() => {});
  });
}
