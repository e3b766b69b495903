/** The user's choice between light and dark, and what follows from it. */

export const UI_APPEARANCE_STORAGE_KEY = "tuvi.uiAppearance";

export const APPEARANCE_PREFERENCES = ["system", "light", "dark"] as const;
export type AppearancePreference = (typeof APPEARANCE_PREFERENCES)[number];
export type Appearance = Exclude<AppearancePreference, "system">;

export const isAppearancePreference = (value: unknown): value is AppearancePreference =>
  APPEARANCE_PREFERENCES.some((preference) => preference === value);

export const normalizeAppearancePreference = (value: unknown): AppearancePreference =>
  isAppearancePreference(value) ? value : "system";

export const resolveAppearance = (
  preference: AppearancePreference,
  systemAppearance: Appearance = "dark",
): Appearance => (preference === "system" ? systemAppearance : preference);

type SyncStorage = Pick<Storage, "getItem" | "setItem">;

/** Browsers may forbid the storage, and then even naming it fails. */
function localStorageOrNone(): SyncStorage | undefined {
  try {
    return globalThis.localStorage;
  } catch {
    return undefined;
  }
}

/** For hosts whose storage answers at once. A given `stored`, also null, is not looked up. */
export function resolveAppearancePreference(
  options: { stored?: string | null; storage?: SyncStorage } = {},
): AppearancePreference {
  if (options.stored !== undefined) return normalizeAppearancePreference(options.stored);
  const storage = options.storage ?? localStorageOrNone();
  try {
    return normalizeAppearancePreference(storage?.getItem(UI_APPEARANCE_STORAGE_KEY));
  } catch {
    return "system";
  }
}

export function persistAppearancePreference(
  preference: AppearancePreference,
  storage = localStorageOrNone(),
) {
  try {
    storage?.setItem(UI_APPEARANCE_STORAGE_KEY, preference);
  } catch {}
}
