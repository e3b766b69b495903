/** Switches of this device: read once at the start, and at hand without waiting from then on. */
import { secureStorage } from "@/platform/secureStorage";
import {
  normalizeResponseStreamingPreference,
  RESPONSE_STREAMING_STORAGE_KEY,
} from "@/shared/live/responseStreaming";
import { createStore } from "@/shared/state/store";

type Switch = "on" | "off";

/**
 * Each switch has its own store, which holds undefined until the first load or choice. The
 * returned functions use no this, so they can be exported one by one below.
 */
function createSwitch(key: string, normalize: (stored: string | null) => Switch) {
  const store = createStore<Switch | undefined>(undefined);
  return {
    subscribe: store.subscribe,
    // Before the first load a switch reads as off, so a caller needs no case for a value that
    // isn't known yet.
    get: () => store.get() ?? "off",
    isOn: () => store.get() === "on",
    async load(): Promise<Switch> {
      try {
        store.set(normalize(await secureStorage.get(key)));
      } catch {
        // A failed read keeps a value that is already there and falls back to off only when there
        // is none.
        store.set(store.get() ?? "off");
      }
      return store.get() ?? "off";
    },
    /** Counts at once, also where it can't be stored. */
    async choose(value: Switch): Promise<Switch> {
      store.set(value);
      // When the write fails, the choice holds for as long as the app runs, and the next start
      // reads what was stored before.
      await secureStorage.set(key, value).catch(() => {});
      return value;
    },
  };
}

export const REMOTE_IMAGES_STORAGE_KEY = "tuvi.loadRemoteImages";

/**
 * Spaces and capitals don't matter: " ON " gives on, while null, an empty text or "true" give off.
 */
export const normalizeRemoteImagesPreference = (stored: string | null): Switch =>
  stored?.trim().toLowerCase() === "on" ? "on" : "off";

const remoteImages = createSwitch(REMOTE_IMAGES_STORAGE_KEY, normalizeRemoteImagesPreference);
export const getCachedRemoteImagesEnabled = remoteImages.isOn;
export const loadRemoteImagesPreference = remoteImages.load;
export const setRemoteImagesPreference = remoteImages.choose;
export const subscribeRemoteImages = remoteImages.subscribe;

const streaming = createSwitch(
  RESPONSE_STREAMING_STORAGE_KEY,
  normalizeResponseStreamingPreference,
);
export const getCachedResponseStreamingPreference = streaming.get;
export const getCachedResponseStreamingEnabled = streaming.isOn;
export const loadResponseStreamingPreference = streaming.load;
export const setResponseStreamingPreference = streaming.choose;
export const subscribeResponseStreaming = streaming.subscribe;
