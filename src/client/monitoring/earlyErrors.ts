/**
 * Catches what fails before monitoring is ready. A crash of the start is written down for the next
 * start to report, and the app waits a moment so that this start may still do it.
 */
import { type AppInfo, appInfo } from "@/platform/appInfo";
import { crashReporting } from "@/platform/crashReporting";
import { isChildSessionActive } from "../session/childSession";
import { errorReporter, RENDER_ERROR } from "./errorReporter";
import { openLaunchErrorWindow } from "./launchErrors";
import { activeCrashClient, startupCrash } from "./monitoringClient";
import { type SyncStore, saveStartupError } from "./startupRecords";

const LONGEST_WAIT_MS = 2_000;

let installed = false;
let fatalSeen = false;

export function installMobileEarlyErrorReporting(store: SyncStore, app: AppInfo = appInfo) {
  if (installed) return;
  installed = true;
  openLaunchErrorWindow(store);
  startupCrash.keepIn(store);
  const uncaught = crashReporting.uncaughtErrors;
  const previous = uncaught?.handler();
  if (!uncaught || !previous) return;

  uncaught.setHandler((error, isFatal) => {
    const passOn = () => previous(error, isFatal);
    // The library's own handler reports it.
    if (activeCrashClient()) return passOn();
    if (!isFatal) {
      if (!isChildSessionActive()) errorReporter.capture(error, RENDER_ERROR);
      return passOn();
    }
    if (fatalSeen) return;
    fatalSeen = true;
    if (isChildSessionActive()) return passOn();
    if (startupCrash.note(error)) saveStartupError(error, store, app);
    const timeout = new Promise((resolve) => setTimeout(resolve, LONGEST_WAIT_MS));
    void Promise.race([startupCrash.flush(), timeout]).then(passOn, passOn);
  });
}
