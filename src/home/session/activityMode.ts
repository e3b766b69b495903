/** Whether the inbox also shows what the bots are doing. It is remembered on the device. */
import { secureStorage } from "@/platform/secureStorage";

const KEY = "tuvi.activity-mode";

export const loadActivityMode = (): Promise<boolean> =>
  secureStorage.get(KEY).then(
    (stored) => stored === "1",
    () => false,
  );

export const saveActivityMode = (isOn: boolean): Promise<void> =>
  (isOn ? secureStorage.set(KEY, "1") : secureStorage.remove(KEY)).catch(() => {});
