/** The sounds of a call, which the user can switch off. */
import { secureStorage } from "@/platform/secureStorage";

/** A kind of sound that is on unless the user has switched it off. */
const soundSwitch = (key: string) => ({
  load: async () => (await secureStorage.get(key)) !== "0",
  save: (on: boolean) => (on ? secureStorage.remove(key) : secureStorage.set(key, "0")),
  /** A choice that can't be read counts as on. */
  isOn: () =>
    secureStorage.get(key).then(
      (stored) => stored !== "0",
      () => true,
    ),
});

/** The sounds at the beginning of a call, and at the end of each turn. */
export const callSounds = soundSwitch("tuvi.call-sounds");
/** While the bot thinks. */
export const waitSound = soundSwitch("tuvi.wait-sound");
