import type { ViewStyle } from "react-native";

/** What is being read aloud. Nothing is, as yet. */
export const VoicePlayerBar = (_: { style: ViewStyle }) => null;
