/** Keeps the app's code up to date: quietly by itself, and with a word when the server insists. */
import { configureClientBuild } from "@/client/server/requestContext";
import { loadSessionToken } from "@/client/session/sessionToken";
import {
  ANDROID_APK_URL,
  buildIdAt,
  CLIENT_BUILD_HEADER,
  formatClientBuild,
  isPackageOffered,
} from "@/contract/base/clientBuild";
import { t } from "@/i18n/translate";
import { currentChildMode } from "@/kids/childMode";
import { appInfo } from "@/platform/appInfo";
import { appState } from "@/platform/appState";
import { dialogs } from "@/platform/dialogs";
import { links } from "@/platform/links";
import { updates } from "@/platform/updates";
import { restart } from "./restart";

export const FOREGROUND_UPDATE_CHECK_MS = 900_000;

/** Nothing where no newer build can be had: the server never refuses a client that names none. */
export function mobileClientBuild(): string | null {
  const madeAt = updates.enabled ? updates.createdAt : isPackageOffered() ? appInfo.builtAt : null;
  return madeAt && !Number.isNaN(madeAt.getTime()) ? buildIdAt(madeAt) : null;
}

export function clientBuildHeaders(): Record<string, string> {
  const build = mobileClientBuild();
  return build ? { [CLIENT_BUILD_HEADER]: formatClientBuild("mobile", build) } : {};
}

export const installClientUpdates = () =>
  configureClientBuild({ headers: clientBuildHeaders, onUpdateRequired: noteClientUpdateRequired });

async function downloadUpdate(): Promise<boolean> {
  if (!updates.enabled || !(await updates.check())) return false;
  await updates.fetch();
  return true;
}

let isAsking = false;

/** Many requests may be refused at once, and one question is enough. */
export function noteClientUpdateRequired() {
  if (isAsking) return;
  isAsking = true;
  const update = () =>
    applyRequiredUpdate().finally(() => {
      isAsking = false;
    });
  dialogs.alert(t("Update required"), undefined, [{ text: t("Update"), onPress: update }]);
}

/**
 * Starts the newest code, or has the whole package downloaded where there is none. A restart would
 * end the session of a child on its parent's phone: then the next refused request asks again.
 */
export async function applyRequiredUpdate(): Promise<void> {
  const hasUpdate = await downloadUpdate().catch(() => false);
  if (currentChildMode() && (await loadSessionToken())) return;
  const reason = "The server requires this update";
  try {
    if (hasUpdate) return await restart(reason).catch(() => updates.reload(reason));
  } catch {}
  await links.open(ANDROID_APK_URL).catch(() => {});
}

/** Looks for updates when the user comes back. They take effect at the next start. */
export function watchForegroundUpdates(now: () => number = Date.now): () => void {
  if (!updates.enabled) return () => {};
  let checkedAt = now();
  let wasAway = false;
  return appState.subscribe((state) => {
    if (state === "background") wasAway = true;
    if (state !== "active" || !wasAway) return;
    wasAway = false;
    if (now() - checkedAt < FOREGROUND_UPDATE_CHECK_MS) return;
    checkedAt = now();
    downloadUpdate().catch(() => {});
  });
}
