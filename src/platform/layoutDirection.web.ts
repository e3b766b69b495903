import { secureStorage } from "@/platform/secureStorage";
import type { LayoutDirection } from "./layoutDirection";

/** Like a phone, a page takes the direction that was chosen before it was loaded. */
const KEY = "tuvi.layoutDirection";
const rightToLeft = secureStorage.getSync(KEY) === "rtl";

if (rightToLeft) document.documentElement.dir = "rtl";

export const layoutDirection: LayoutDirection = {
  isRightToLeft: () => rightToLeft,
  setRightToLeft: (wanted) => secureStorage.setSync(KEY, wanted ? "rtl" : "ltr"),
};
