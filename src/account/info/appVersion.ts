/** Which build of the app runs, and which update of its code. */
import { t } from "@/i18n/translate";
import { appInfo } from "@/platform/appInfo";
import { updates } from "@/platform/updates";
import { expo } from "../../../app.json";

const filled = (text: string | null | undefined) => text?.trim() || undefined;

export function formatNativeVersionLabel(
  version: string | null | undefined,
  build: string | null | undefined,
): string | undefined {
  const [shownVersion, shownBuild] = [filled(version), filled(build)];
  return shownVersion && shownBuild
    ? `${shownVersion} (${shownBuild})`
    : shownVersion || shownBuild;
}

export const shortUpdateId = (id: string) =>
  (id.replaceAll("-", "").toLowerCase() || id).slice(0, 8);

export interface RunningUpdate {
  id: string;
  channel?: string | undefined;
  /** As "2026-05-09", in universal time. */
  createdAt?: string | undefined;
}

/** Nothing when the code is the one that was installed. */
export function runningUpdate(): RunningUpdate | undefined {
  const { enabled, embedded, channel, createdAt } = updates;
  const id = filled(updates.id);
  if (!enabled || embedded || !id) return undefined;
  const isDated = createdAt !== null && !Number.isNaN(createdAt.getTime());
  return {
    id: shortUpdateId(id),
    channel: filled(channel),
    createdAt: isDated ? createdAt.toISOString().slice(0, 10) : undefined,
  };
}

export function formatUpdateLabel(update: RunningUpdate | undefined): string {
  if (!update) return t("Embedded");
  const { id, channel, createdAt: date } = update;
  if (channel) {
    return date
      ? t("{channel} {id}, {date}", { channel, id, date })
      : t("{channel} {id}", { channel, id });
  }
  return date ? t("OTA {id}, {date}", { id, date }) : t("OTA {id}", { id });
}

/** A device that doesn't tell the version leaves the one that the code was made for. */
export const nativeVersion = () =>
  formatNativeVersionLabel(filled(appInfo.version) ?? expo.version, appInfo.build);
