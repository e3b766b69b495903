/**
 * Begins the app's code anew and goes on where the user was. The window still holds the link that came
 * last, perhaps days ago, and would open that.
 */
import { isChildSessionActive } from "@/client/session/childSession";
import { files } from "@/platform/files";
import type { Place } from "@/platform/place";
import { updates } from "@/platform/updates";
import { saveComposerDrafts } from "@/thread/composer/useComposerDraft";

const NOTE: Place = { root: "cache", segments: ["restart"] };
let here = "/";

export function noteWhereUserIs(path: string) {
  here = path;
}

/** Fails where the place can't be noted. */
export async function restart(reason: string) {
  saveComposerDrafts();
  // A child begins at the front door, and finds its own way in.
  files.writeText(NOTE, isChildSessionActive() ? "/" : here);
  try {
    await updates.reload(reason);
  } catch (failure) {
    takeRestartPath();
    throw failure;
  }
}

/** Where the user was, if the app has just begun anew by itself. */
export function takeRestartPath(): string | undefined {
  try {
    if (!files.exists(NOTE)) return undefined;
    const path = files.readText(NOTE);
    files.remove(NOTE);
    return path;
  } catch {
    return undefined;
  }
}
