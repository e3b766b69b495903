import type { TextInputProps } from "react-native";

/** For what has to be typed to the letter. */
export const verbatim: TextInputProps = {
  autoCapitalize: "none",
  autoCorrect: false,
  autoComplete: "off",
};
