/**
 * A copy of everything that the account holds: fetched into the cache, and handed to the share
 * sheet. No archive outlives its session, or a day.
 */

import { rememberSession } from "@/client/server/place";
import { serverHeadersForUrl } from "@/client/server/serverHeaders";
import { refuseToChild } from "@/client/session/childSession";
import { t } from "@/i18n/translate";
import { files } from "@/platform/files";
import { type Place, within } from "@/platform/place";
import { share } from "@/platform/share";
import { EXPORT_FOLDER } from "./exportFolder";

const ACCOUNT_EXPORT_MIME_TYPE = "application/zip";
const KEPT_FOR_MS = 86_400_000;
const SUFFIX_LENGTH = 8;

const randomSuffix = () => Math.random().toString(36).slice(2, 10).padEnd(SUFFIX_LENGTH, "0");

export const accountExportFilename = (now = new Date(), suffix = randomSuffix()) =>
  `tuvi-export-${now.toISOString().slice(0, 10)}-${suffix}.zip`;

export const accountExportUrl = (apiBase: string, token: string) =>
  `${apiBase.replace(/(?<!\/)\/+$/, "")}/api/account/export?token=${encodeURIComponent(token)}`;

const isExport = (name = "") => name.startsWith("tuvi-export-") && name.endsWith(".zip");

export function sweepStaleExportFiles(folder = EXPORT_FOLDER, now = Date.now()) {
  try {
    for (const { place, modifiedAt } of files.listTree(folder)) {
      const isOwn = isExport(place.segments.at(-1));
      const isDirect = place.segments.length === folder.segments.length + 1;
      if (isOwn && isDirect && modifiedAt > 0 && now - modifiedAt >= KEPT_FOR_MS) discard(place);
    }
  } catch {}
}

function discard(file: Place) {
  try {
    files.remove(file);
  } catch {}
}

/** The token in the address opens the archive once. */
export async function downloadAccountExportFile(apiBase: string, token: string): Promise<Place> {
  const isSameSession = rememberSession();
  sweepStaleExportFiles();
  const file = within(EXPORT_FOLDER, accountExportFilename());
  const url = accountExportUrl(apiBase, token);
  try {
    await files.download(url, file, serverHeadersForUrl(url, apiBase));
    if (!isSameSession()) throw new Error(t("Could not export data"));
    return file;
  } catch (failure) {
    discard(file);
    throw downloadFailure(failure);
  }
}

function downloadFailure(failure: unknown): unknown {
  const message = failure instanceof Error ? failure.message : "";
  if (/\b410\b/.test(message)) return new Error(t("This download link expired. Try again."));
  if (/\b413\b/.test(message)) return new Error(t("This export is too large for one download."));
  return failure;
}

export async function shareAccountExportFile(file: Place, dialogTitle: string): Promise<void> {
  try {
    const canShare = await share.isAvailable().catch(() => false);
    if (!canShare) throw new Error(t("Sharing is not available on this device"));
    refuseToChild();
    await share.file(files.uri(file), { mimeType: ACCOUNT_EXPORT_MIME_TYPE, dialogTitle });
  } catch (failure) {
    discard(file);
    throw failure;
  }
}
