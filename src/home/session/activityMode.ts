/** Whether the inbox also shows what the bots are doing. It is remembered on the device. */
import { secureStorage } from "@/platform/secureStorage";

const ACTIVITY_MODE_KEY = "tuvi.activity-mode";

export const loadActivityMode = (): Promise<boolean> =>
  secureStorage.get(ACTIVITY_MODE_KEY).then(
    (stored) => stored === "1",
    () => false,
  );

export const saveActivityMode = (isOn: boolean): Promise<void> =>
  (isOn
    ? secureStorage.set(ACTIVITY_MODE_KEY, "1")
    : secureStorage.remove(ACTIVITY_MODE_KEY)
  ).catch(() => {});
