import { files } from "@/platform/files";
import { PASSING_FILES, type Place } from "@/platform/place";

/** Where libraries leave recordings, chosen photos and smaller copies of those. */
const OF_LIBRARIES = ["Audio", "DocumentPicker", "ImageManipulator", "ImagePicker"];

/** What was needed for a moment, and stayed because the app was ended. */
export function removePassingFiles() {
  const others = OF_LIBRARIES.map((name): Place => ({ root: "cache", segments: [name] }));
  for (const folder of [PASSING_FILES, ...others]) {
    try {
      files.remove(folder);
    } catch {}
  }
}
