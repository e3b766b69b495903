import { Appearance } from "react-native";

/** Light or dark, as the device has it or as the user wants it for this app. */
export type ColorScheme = {
  /** Null when the device doesn't say. */
  current: () => "light" | "dark" | null;
  /** For everything that the system draws, such as alerts. "system" follows the device again. */
  override: (scheme: "light" | "dark" | "system") => void;
  subscribe: (listener: () => void) => () => void;
};

export const colorScheme: ColorScheme = {
  current: () => {
    const scheme = Appearance.getColorScheme();
    return scheme === "light" || scheme === "dark" ? scheme : null;
  },
  override: (scheme) => Appearance.setColorScheme(scheme === "system" ? "unspecified" : scheme),
  subscribe: (listener) => {
    const subscription = Appearance.addChangeListener(listener);
    return () => subscription.remove();
  },
};
