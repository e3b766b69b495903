import { files } from "@/platform/files";
import { PASSING_FILES, type Place, within } from "@/platform/place";

/** Where libraries leave recordings, chosen photos and smaller copies of those. */
const OF_LIBRARIES = ["Audio", "DocumentPicker", "ImageManipulator", "ImagePicker"];

const CACHE: Place = { root: "cache", segments: [] };
/** Earlier versions left such files beside all other folders. */
const OF_EARLIER_VERSIONS = /^(attachment|homework|incoming-share|tuvi-voice)-\d+/;

/** Deletes what was needed for a moment, and stayed because the app was ended. */
export function removePassingFiles() {
  const old = files.list(CACHE).flatMap(({ name }) => (OF_EARLIER_VERSIONS.test(name) ? name : []));
  const others = [...OF_LIBRARIES, ...old].map((name) => within(CACHE, name));
  for (const place of [PASSING_FILES, ...others]) {
    try {
      files.remove(place);
    } catch {}
  }
}
