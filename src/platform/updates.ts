import { reloadAppAsync } from "expo";
import * as Installed from "expo-updates";

/** Newer versions of the app's code, fetched over the air. In development there are none. */
export type Updates = {
  enabled: boolean;
  /** Whether the code that runs is the one that the package came with. */
  embedded: boolean;
  id: string | null;
  channel: string | null;
  createdAt: Date | null;
  /** What the updater noted in the last so many milliseconds, earlier launches included. */
  logEntries: (maxAgeMs: number) => Promise<UpdateLogEntry[]>;
  /** Whether a newer version waits at the server. */
  check: () => Promise<boolean>;
  fetch: () => Promise<void>;
  /** Starts the app anew, with the newest code that has been fetched. */
  reload: (reason: string) => Promise<void>;
};

export type UpdateLogEntry = {
  timestamp: number;
  message: string;
  level: string;
  /** The app's own code failed, and not the update. */
  isScriptError: boolean;
};

export const updates: Updates = {
  enabled: Installed.isEnabled,
  embedded: Installed.isEmbeddedLaunch,
  id: Installed.updateId,
  channel: Installed.channel,
  createdAt: Installed.createdAt,
  logEntries: async (maxAgeMs) =>
    (await Installed.readLogEntriesAsync(maxAgeMs)).map((entry) => ({
      timestamp: entry.timestamp,
      message: entry.message,
      level: entry.level,
      isScriptError: entry.code === Installed.UpdatesLogEntryCode.JS_RUNTIME_ERROR,
    })),
  check: async () => (await Installed.checkForUpdateAsync()).isAvailable,
  fetch: async () => {
    await Installed.fetchUpdateAsync();
  },
  reload: (reason) => (Installed.isEnabled ? Installed.reloadAsync() : reloadAppAsync(reason)),
};
