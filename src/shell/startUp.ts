/** What happens between the first line of the app and its first screen. */
// In a browser the text size has to stand before anything is drawn.
import "@/platform/fontScale";
import Ionicons from "@expo/vector-icons/Ionicons";
import { useEffect, useState } from "react";
import { clearAccountExports } from "@/account/export/exportFolder";
import { moveDraftsFromCache } from "@/client/cache/draftFolder";
import { clearIntegrationsCache } from "@/client/cache/integrationsCache";
import { clearQueries } from "@/client/cache/queryCache";
import { clearSavedChats } from "@/client/cache/savedChatFiles";
import { clearArtifactFiles } from "@/client/files/artifactFolders";
import { removePassingFiles } from "@/client/files/passingFiles";
import {
  completeMobileStartup,
  markMobileStartupMounted,
  trackMobileStartup,
} from "@/client/monitoring/startupWatchdog";
import { clearAppBadge } from "@/client/notifications/appBadge";
import { resumeLiveNotifications } from "@/client/notifications/liveNotifications";
import {
  configureForegroundNotifications,
  restWithChild,
} from "@/client/notifications/shownNotifications";
import { sendForJob } from "@/client/outbox/unsentSends";
import {
  loadRemoteImagesPreference,
  loadResponseStreamingPreference,
} from "@/client/preferences/appPreferences";
import { currentApiBase } from "@/client/server/apiBase";
import { selectedSpaceId } from "@/client/server/selectedSpace";
import { loadApiBase } from "@/client/server/serverSwitch";
import { loadFamilyLock } from "@/client/session/familyLock";
import { registerSessionDiskCache } from "@/client/session/sessionCaches";
import { loadSessionToken } from "@/client/session/sessionToken";
import { followDeviceClock } from "@/i18n/deviceClock";
import { bootstrapI18n } from "@/i18n/localeChoice";
import { forgetShownPictures } from "@/platform/shownPictures";
import { splash } from "@/platform/splash";
import { receiveWaitingPhotos } from "@/thread/attachments/waitingPhotos";
import { capTextScaling } from "@/ui/controls/textScaling";
import { loadInboxWidth } from "@/ui/layout/splitPane";
import { loadAppearancePreference } from "@/ui/theme/appearanceStore";
import { installClientUpdates } from "./clientUpdates";

/** Runs once, before anything is drawn. */
export function prepareApp() {
  capTextScaling();
  followDeviceClock();
  configureForegroundNotifications();
  prepareSession();
  takeDraftsAlong();
  splash.hold().catch(() => {});
  // An icon takes no room before its font is there, and the text beside it would jump.
  Ionicons.loadFont().catch(() => {});
}

/** Whoever opens a chat finds their drafts there. What can't be moved waits for the next start. */
function takeDraftsAlong() {
  try {
    moveDraftsFromCache();
  } catch {}
}

/** A second time changes nothing. */
function prepareSession() {
  registerSessionDiskCache(clearSavedChats);
  registerSessionDiskCache(clearArtifactFiles);
  registerSessionDiskCache(forgetShownPictures);
  registerSessionDiskCache(clearAccountExports);
  registerSessionDiskCache(clearIntegrationsCache);
  registerSessionDiskCache(clearQueries);
  registerSessionDiskCache(removePassingFiles);
  registerSessionDiskCache(clearAppBadge);
  installClientUpdates();
}

/** The system may have started the app to send alone. A session can end here, too. */
export async function sendWithoutScreens() {
  prepareSession();
  await Promise.all([loadApiBase(), loadFamilyLock(), bootstrapI18n()]);
  await sendForJob();
}

/** Whether the screens may be drawn. The splash screen goes once the appearance is known, too. */
export function useStartUp(): boolean {
  const [ready, setReady] = useState(false);
  const [hasAppearance, setHasAppearance] = useState(false);

  useEffect(() => {
    markMobileStartupMounted();
    const appearance = trackMobileStartup("appearance", loadAppearancePreference());
    appearance.catch(() => {}).then(() => setHasAppearance(true));
    const loads = Promise.all([
      trackMobileStartup("server", loadApiBase()),
      appearance,
      trackMobileStartup("streaming", loadResponseStreamingPreference()),
      trackMobileStartup("images", loadRemoteImagesPreference()),
      trackMobileStartup("inbox", loadInboxWidth()),
    ]);
    // Until the lock is known, nothing of the account may show, whatever else fails.
    const lock = trackMobileStartup("lock", loadFamilyLock());
    const language = trackMobileStartup("language", bootstrapI18n());
    // A load that failed has been reported, and its store keeps the usual value.
    Promise.allSettled([loads, language, lock]).then(() => {
      setReady(true);
      resumeSession().catch(() => {});
      removeLeftovers().catch(() => {});
    });
  }, []);

  useEffect(() => {
    if (ready && hasAppearance) splash.hide().then(completeMobileStartup, () => {});
  }, [ready, hasAppearance]);

  return ready;
}

/** The screens don't wait for this. */
async function resumeSession() {
  await restWithChild();
  const token = await loadSessionToken();
  await resumeLiveNotifications(currentApiBase(), token, selectedSpaceId() ?? "");
}

let hasTidied = false;

/** Photos that wait for their chat lie among these files, and stay until the next start. */
async function removeLeftovers() {
  const arePhotosWaiting = await receiveWaitingPhotos();
  // The system may close the window and open it anew, and then these files are in use.
  if (!arePhotosWaiting && !hasTidied) removePassingFiles();
  hasTidied = true;
}
