import { AccessibilityInfo } from "react-native";

/** Has a screen reader say something that has happened away from where it reads. */
export const announce = (text: string) => AccessibilityInfo.announceForAccessibility(text);
