/** Hands files to other apps, under the names that people know. */
import { t } from "@/i18n/translate";
import { files } from "@/platform/files";
import { fileNameIn, type Place } from "@/platform/place";
import { share } from "@/platform/share";
import { refuseToChild } from "../session/childSession";
import type { ThreadTarget } from "../thread/threadTarget";
import { cacheMobileArtifact } from "./artifactCache";
import { ARTIFACT_FOLDERS } from "./artifactFolders";
import { artifactShareFileName } from "./fileNames";

/** A folder for each source keeps two files of one name apart. */
const shareCopy = (source: string, name: string, mimeType: string): Place => ({
  root: "cache",
  segments: [
    ARTIFACT_FOLDERS.shares,
    source || "attachment",
    artifactShareFileName(name, mimeType),
  ],
});

async function openShareSheet(copy: Place, mimeType: string, name: string) {
  if (!(await share.isAvailable())) throw new Error(t("Saved {name} locally", { name }));
  refuseToChild();
  await share.file(files.uri(copy), { mimeType });
}

export async function shareLocalFile(uri: string, mimeType: string, name: string): Promise<void> {
  const copy = shareCopy(fileNameIn(uri), name, mimeType);
  await files.copyIn(uri, copy);
  await openShareSheet(copy, mimeType, name);
}

/** Hands over a text as a file. It lies on the device until the user signs out. */
export async function shareDocument(text: string, name: string, mimeType: string) {
  const copy = shareCopy("documents", name, mimeType);
  files.writeText(copy, text);
  await openShareSheet(copy, mimeType, name);
}

export async function openMobileArtifact(
  target: ThreadTarget,
  artifactId: string,
  name: string,
  mimeType: string,
): Promise<void> {
  const source = await cacheMobileArtifact({ target, artifactId, mimeType });
  const copy = shareCopy(source.segments.at(-1) ?? "", name, mimeType);
  files.copyFile(source, copy);
  await openShareSheet(copy, mimeType, name);
}
