/** Where downloaded files lie on this device. They go with the session that was allowed to have them. */
import { files } from "@/platform/files";

export const ARTIFACT_FOLDERS = {
  /** Files of chats, by session, server, user and chat. */
  previews: "artifact-previews",
  /** Copies under the names that people know, for other apps. */
  shares: "artifact-shares",
  /** Files that were opened on their own. */
  shown: "artifact-files",
} as const;

export function clearArtifactFiles() {
  for (const folder of Object.values(ARTIFACT_FOLDERS)) {
    try {
      files.remove({ root: "cache", segments: [folder] });
    } catch {}
  }
}
