/** The device's own dialogs for passkeys. What goes in and out is the server's business. */
export type Passkeys = {
  /** Null where the device or the build has none. */
  load: () => Promise<PasskeyDialogs | null>;
};

export type PasskeyDialogs = {
  create: (options: never) => Promise<object | null>;
  get: (options: never) => Promise<object | null>;
};

export const passkeys: Passkeys = {
  async load() {
    try {
      // The import itself fails in a build without the native module.
      const device = await import("react-native-passkeys");
      return device.isSupported() ? device : null;
    } catch {
      return null;
    }
  },
};
