import * as SecureStore from "expo-secure-store";

/**
 * Small texts under keys, encrypted by the device: the session token, the server address, the
 * user's preferences. Any call may throw, since a phone can lose the key that it encrypts with.
 */
export type SecureStorage = {
  get: (key: string) => Promise<string | null>;
  set: (key: string, value: string) => Promise<void>;
  remove: (key: string) => Promise<void>;
  /** For the first moments of a start, before anything asynchronous has run. */
  getSync: (key: string) => string | null;
  setSync: (key: string, value: string) => void;
};

export const secureStorage: SecureStorage = {
  get: (key) => SecureStore.getItemAsync(key),
  set: (key, value) => SecureStore.setItemAsync(key, value),
  remove: (key) => SecureStore.deleteItemAsync(key),
  getSync: (key) => SecureStore.getItem(key),
  setSync: (key, value) => SecureStore.setItem(key, value),
};
