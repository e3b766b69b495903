import { Dimensions, PixelRatio } from "react-native";

/** The size of text that the reader chose for the device, as a factor: 1.3 is a third larger. */
export type FontScale = {
  current: () => number;
  subscribe: (listener: () => void) => () => void;
};

export const fontScale: FontScale = {
  current: () => PixelRatio.getFontScale(),
  subscribe: (listener) => {
    const subscription = Dimensions.addEventListener("change", listener);
    return () => subscription.remove();
  },
};
