/** Starts the app anew for whoever has travelled, or all its times would be those of the old zone. */
import { isChildSessionActive } from "@/client/session/childSession";
import { appState } from "@/platform/appState";
import { scriptEngine } from "@/platform/scriptEngine";
import { deviceTimeZone } from "@/platform/timeZone";
import { isSameTime } from "@/shared/locale/isSameTime";
import { pendingInAllChats } from "@/thread/attachments/pendingAttachments";
import { unsavedScreens } from "@/ui/navigation/unsavedScreens";
import { currentCall } from "@/voice/call/callStore";
import { restart } from "./restart";

/** A link that brings the user back leads to another screen a moment later. */
const ARRIVAL_MS = 500;

/** Gives the function that ends the watch. */
export function watchTimeZone(): () => void {
  if (!scriptEngine.keepsTimeZone) return () => {};
  let known: string | undefined;
  let arrival: ReturnType<typeof setTimeout> | undefined;
  const stop = appState.subscribe((state) => {
    const zone = deviceTimeZone();
    known ??= zone;
    if (state !== "active" || !known || !zone || zone === known || isSameTime(zone, known)) return;
    clearTimeout(arrival);
    arrival = setTimeout(() => {
      if (mayRestart()) restart("time-zone").catch(() => {});
    }, ARRIVAL_MS);
  });
  return () => {
    clearTimeout(arrival);
    stop();
  };
}

/** A restart would end a call or a child's session, and lose texts. The next return asks again. */
const mayRestart = () =>
  !currentCall() &&
  !isChildSessionActive() &&
  unsavedScreens.size === 0 &&
  pendingInAllChats.get().length === 0;
