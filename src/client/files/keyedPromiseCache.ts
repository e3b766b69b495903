/** Loads each key once. What failed is loaded again when it is next asked for. */
export function createKeyedPromiseCache<T>(load: (key: string) => Promise<T>) {
  const promises = new Map<string, Promise<T>>();
  const forget = (key: string, promise = promises.get(key)) => {
    if (promises.get(key) === promise) promises.delete(key);
  };
  return {
    get(key: string): Promise<T> {
      const known = promises.get(key);
      if (known) return known;
      const promise = load(key);
      promises.set(key, promise);
      promise.catch(() => forget(key, promise));
      return promise;
    },
    /** Forgets a key. With a promise given, only as long as the key still has this one. */
    forget,
    clear: () => promises.clear(),
    size: () => promises.size,
  };
}
