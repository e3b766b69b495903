/**
 * Applies a setting on screen at once and stores it in the background: one save at a time, always
 * ending with the newest value. When a save fails, the stored value comes back on screen.
 */
export interface QueuedSave<T> {
  update(value: T): void;
  /** Completes once nothing is being saved; fails with what the last save failed with. */
  flush(): Promise<void>;
  /** Takes a value that was read back. Ignored while a save is under way. */
  reset(value: T): void;
}

export interface QueuedSaveOptions<T> {
  save(value: T): Promise<unknown>;
  onChange(value: T): void;
  onError(failure: unknown): void;
  onSaved?(value: T): unknown;
  onSavingChange?(saving: boolean): void;
  equals?(a: T, b: T): boolean;
}

export function createQueuedSave<T>(initial: T, options: QueuedSaveOptions<T>): QueuedSave<T> {
  const { equals = Object.is } = options;
  let latest = initial;
  let saved = initial;
  /** A failure tells nothing once the user has changed the value again. */
  let edits = 0;
  let failure: { reason: unknown } | undefined;
  let saving = false;
  let run: Promise<void> | undefined;

  async function saveOnce(): Promise<boolean> {
    const [value, edit] = [latest, edits];
    try {
      await options.save(value);
    } catch (reason) {
      if (edit !== edits) return true;
      failure = { reason };
      latest = saved;
      options.onChange(saved);
      options.onError(reason);
      return false;
    }
    saved = value;
    try {
      await options.onSaved?.(value);
    } catch (reason) {
      options.onError(reason);
    }
    return true;
  }

  async function saveAll() {
    saving = true;
    options.onSavingChange?.(true);
    try {
      while (!equals(latest, saved)) if (!(await saveOnce())) break;
    } finally {
      saving = false;
      options.onSavingChange?.(false);
    }
  }

  return {
    update(value) {
      edits += 1;
      latest = value;
      options.onChange(value);
      if (saving) return;
      failure = undefined;
      run = saveAll();
    },
    async flush() {
      for (let waited = run; waited; waited = run) {
        await waited;
        if (run === waited) run = undefined;
      }
      if (failure) throw failure.reason;
    },
    reset(value) {
      if (saving) return;
      latest = value;
      saved = value;
      failure = undefined;
    },
  };
}
