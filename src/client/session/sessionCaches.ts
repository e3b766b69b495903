/** Forgets everything that was kept for the session that ends. */
import { http } from "@/platform/http";
import { clearStoredValue } from "../storedTexts";
import { invalidateArtifactCacheSession } from "./artifactSession";
import { enqueueSessionWrite } from "./tokenStorage";

export const VERIFIED_SCOPE_KEY = "tuvi.integrations-scope";

const clearers = new Set<() => unknown>();
let scopeInvalidated = false;

/** The clearer runs at every change of the session, for as long as the app lives. */
export function registerSessionDiskCache(clear: () => unknown) {
  clearers.add(clear);
}

export const isVerifiedScopeInvalidated = () => scopeInvalidated;
export const confirmVerifiedScope = () => {
  scopeInvalidated = false;
};

export function invalidateSessionCaches(): Promise<unknown> {
  scopeInvalidated = true;
  for (const clear of [http.clearCache, ...clearers]) {
    try {
      clear();
    } catch {}
  }
  const artifacts = invalidateArtifactCacheSession();
  return enqueueSessionWrite(async () => {
    await artifacts;
    await clearStoredValue(VERIFIED_SCOPE_KEY);
  });
}
