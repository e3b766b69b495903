import type { SecureStorage } from "./secureStorage";

/**
 * A browser offers nothing encrypted, so the development build keeps these texts in localStorage.
 * Without a page, as in tests that run in Node, they live in memory.
 */
const memory = new Map<string, string>();
const page = typeof document === "undefined" ? null : localStorage;

const getSync = (key: string) => (page ? page.getItem(key) : (memory.get(key) ?? null));

function setSync(key: string, value: string) {
  if (page) page.setItem(key, value);
  else memory.set(key, value);
}

export const secureStorage: SecureStorage = {
  get: async (key) => getSync(key),
  set: async (key, value) => setSync(key, value),
  remove: async (key) => {
    memory.delete(key);
    page?.removeItem(key);
  },
  getSync,
  setSync,
};
