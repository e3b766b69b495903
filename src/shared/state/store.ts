/**
 * A value that several places share and follow. Whoever reads it may be a screen, a request or a
 * timer; whoever changes it needs to know none of them.
 */
export interface Store<T> {
  get(): T;
  /** Tells the listeners only when the value is another one. */
  set(next: T): void;
  /** Gives the function that ends the subscription. */
  subscribe(listener: () => void): () => void;
}

export function createStore<T>(initial: T): Store<T> {
  const listeners = createListeners();
  let value = initial;
  return {
    get: () => value,
    set(next) {
      if (Object.is(next, value)) return;
      value = next;
      listeners.tell();
    },
    subscribe: listeners.add,
  };
}

export interface Listeners<A extends unknown[]> {
  add(listener: (...args: A) => void): () => void;
  /** Calls those that listen now, in the order in which they came. */
  tell(...args: A): void;
}

export function createListeners<A extends unknown[] = []>(): Listeners<A> {
  const all = new Set<(...args: A) => void>();
  return {
    add(listener) {
      all.add(listener);
      return () => void all.delete(listener);
    },
    tell(...args) {
      for (const listener of [...all]) if (all.has(listener)) listener(...args);
    },
  };
}

/** Finishes once the value is a wanted one, or nobody waits for that any more. */
export function until<T>(
  { get, subscribe }: Pick<Store<T>, "get" | "subscribe">,
  isWanted: (value: T) => boolean,
  signal?: AbortSignal,
): Promise<void> {
  return new Promise((resolve) => {
    const isOver = () => signal?.aborted || isWanted(get());
    if (isOver()) return resolve();
    const look = () => {
      if (!isOver()) return;
      stop();
      signal?.removeEventListener("abort", look);
      resolve();
    };
    const stop = subscribe(look);
    signal?.addEventListener("abort", look);
  });
}
