/** Runs a refresh for many reasons to refresh: one at a time, and at most one more after it. */
export interface RefreshCoalescer {
  /** Settles when a refresh that began after this call has ended. */
  invalidate(): Promise<void>;
  /** Begins no further refresh. */
  dispose(): void;
}

export function createRefreshCoalescer(refresh: () => Promise<unknown>): RefreshCoalescer {
  let dirty = false;
  let disposed = false;
  let running: Promise<void> | undefined;

  const drain = async () => {
    let failure: { error: unknown } | undefined;
    while (dirty && !disposed) {
      dirty = false;
      failure = await refresh().then(
        () => undefined,
        (error: unknown) => ({ error }),
      );
    }
    running = undefined;
    if (failure) throw failure.error;
  };
  return {
    invalidate() {
      if (disposed) return Promise.resolve();
      dirty = true;
      running ??= Promise.resolve().then(drain);
      return running;
    },
    dispose() {
      disposed = true;
      dirty = false;
    },
  };
}
