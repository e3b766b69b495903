import { Pressable, StyleSheet } from "react-native";
import { t } from "@/i18n/translate";
import { useMobileTokens } from "../theme/useTheme";

interface BackdropProps {
  label?: string;
  onPress: () => void;
}

/** Dims the screen behind a dialog. A press there closes the dialog. */
export const Backdrop = ({ label = t("Cancel"), onPress }: BackdropProps) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel={label}
    onPress={onPress}
    style={[StyleSheet.absoluteFill, { backgroundColor: useMobileTokens().overlay }]}
  />
);
