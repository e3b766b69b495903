import { I18nManager } from "react-native";

/** Whether screens are laid out from right to left. A change shows after the app's next start. */
export type LayoutDirection = {
  isRightToLeft: () => boolean;
  setRightToLeft: (rightToLeft: boolean) => void;
};

export const layoutDirection: LayoutDirection = {
  isRightToLeft: () => I18nManager.isRTL,
  setRightToLeft(rightToLeft) {
    // As long as it is allowed, a phone in Arabic or Hebrew does it unforced.
    I18nManager.allowRTL(rightToLeft);
    I18nManager.forceRTL(rightToLeft);
  },
};
