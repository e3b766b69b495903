/**
 * What this device knows of pictures before it has loaded them: how large they are, so that nothing
 * moves when they appear, and how those look that were sent from here.
 */
import { Image } from "react-native";
import { files } from "@/platform/files";
import type { Place } from "@/platform/place";
import { ARTIFACT_FOLDERS } from "./artifactFolders";
import type { Size } from "./inlineImages";

const KEPT = 500;
const kept: Place = { root: "cache", segments: [ARTIFACT_FOLDERS.previews, "sizes.json"] };

/** The sizes of pictures, by artifact, or by attachment before there is one. */
let sizes: Map<string, Size> | undefined;
const sent = new Map<string, string>();

function knownSizes(): Map<string, Size> {
  if (sizes) return sizes;
  try {
    sizes = new Map(JSON.parse(files.readText(kept)));
  } catch {
    sizes = new Map();
  }
  return sizes;
}

export const pictureSize = (id: string): Size | undefined => knownSizes().get(id);

export function rememberPictureSize(id: string, size: Size) {
  const known = knownSizes();
  if (known.has(id)) return;
  known.set(id, size);
  try {
    files.writeText(kept, JSON.stringify([...known].slice(-KEPT)));
  } catch {}
}

/** Asked with functions, because browsers give no promise. */
export const readPictureSize = (uri: string) =>
  new Promise<Size>((resolve, reject) => {
    Image.getSize(uri, (width, height) => resolve({ width, height }), reject);
  });

export const measurePicture = (id: string, uri: string) =>
  void readPictureSize(uri).then(
    (size) => rememberPictureSize(id, size),
    () => {},
  );

/** A picture has got its name on the server, and goes on looking as it did here. */
export function nameSentPicture(attachmentId: string, artifactId: string, uri?: string) {
  const size = pictureSize(attachmentId);
  if (size) rememberPictureSize(artifactId, size);
  if (uri) sent.set(artifactId, uri);
}

export const sentPicture = (artifactId: string) => sent.get(artifactId);

/** The server's own is here. */
export const releaseSentPicture = (artifactId: string) => sent.delete(artifactId);

export function forgetPictures() {
  sizes = undefined;
  sent.clear();
}
