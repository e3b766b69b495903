/** The appearance that the user chose for this device, and the colours that follow from it. */
import { colorScheme } from "@/platform/colorScheme";
import { contrast } from "@/platform/reading";
import { secureStorage } from "@/platform/secureStorage";
import { createListeners } from "@/shared/state/store";
import {
  type Appearance,
  type AppearancePreference,
  normalizeAppearancePreference,
  resolveAppearance,
  UI_APPEARANCE_STORAGE_KEY,
} from "../tokens/appearance";
import { tokensForAppearance } from "../tokens/tokens";

let cached: AppearancePreference | undefined;
let writes = 0;
const listeners = createListeners();

/** Follows the device only while somebody listens and nothing else was chosen. */
let followsDevice = false;

export function subscribeAppearance(listener: () => void): () => void {
  if (!followsDevice) {
    followsDevice = true;
    colorScheme.subscribe(() => {
      if (getCachedAppearancePreference() === "system") listeners.tell();
    });
    contrast.subscribe(listeners.tell);
  }
  return listeners.add(listener);
}

export const getCachedAppearancePreference = () => cached ?? "system";

function apply() {
  colorScheme.override(getCachedAppearancePreference());
  listeners.tell();
}

export async function loadAppearancePreference(): Promise<AppearancePreference> {
  try {
    cached = normalizeAppearancePreference(await secureStorage.get(UI_APPEARANCE_STORAGE_KEY));
  } catch {
    cached ??= "system";
  }
  apply();
  return getCachedAppearancePreference();
}

/** Every screen changes at once, and the choice is stored behind them. */
export async function setAppearancePreference(
  preference: AppearancePreference,
): Promise<AppearancePreference> {
  cached = preference;
  writes += 1;
  apply();
  await write(preference);
  return preference;
}

/** Writes may end in any order. Each that was overtaken writes the latest choice once more. */
async function write(preference: AppearancePreference): Promise<void> {
  const own = writes;
  try {
    await secureStorage.set(UI_APPEARANCE_STORAGE_KEY, preference);
  } catch {
    return;
  }
  if (own !== writes) await write(getCachedAppearancePreference());
}

const deviceAppearance = (scheme: string | null): Appearance =>
  scheme === "light" ? "light" : "dark";

export const resolveMobileAppearance = (
  preference: AppearancePreference = getCachedAppearancePreference(),
  deviceScheme: string | null = colorScheme.current(),
): Appearance => resolveAppearance(preference, deviceAppearance(deviceScheme));

/** For code outside of screens. Inside one, `useMobileTokens` also follows changes. */
export const mobileTokens = (preference?: AppearancePreference, deviceScheme?: string | null) =>
  tokensForAppearance(resolveMobileAppearance(preference, deviceScheme), contrast.isRaised());
