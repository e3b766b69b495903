import { I18nManager } from "react-native";

/** Whether screens are laid out from right to left. A change shows after the app's next start. */
export type LayoutDirection = {
  isRightToLeft: () => boolean;
  /** Without this the system ignores the other two. */
  allowRightToLeft: () => void;
  forceRightToLeft: (rightToLeft: boolean) => void;
};

export const layoutDirection: LayoutDirection = {
  isRightToLeft: () => I18nManager.isRTL,
  allowRightToLeft: () => I18nManager.allowRTL(true),
  forceRightToLeft: (rightToLeft) => I18nManager.forceRTL(rightToLeft),
};
