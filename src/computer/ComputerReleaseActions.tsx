import { StyleSheet, View } from "react-native";
import { useI18n } from "@/i18n/useI18n";
import { NativeActionButton, type Prominence } from "@/ui/controls/NativeActionButton";
import type { ReleaseReason } from "./useComputerControl";

interface Props {
  /** The bot waits for something that the user should do. */
  takeoverRequested: boolean;
  disabled: boolean;
  onRelease: (reason?: ReleaseReason) => void;
}

/** Gives the computer back to the bot. */
export function ComputerReleaseActions({ takeoverRequested, disabled, onRelease }: Props) {
  const { t } = useI18n();
  const button = (label: string, prominence: Prominence, reason?: ReleaseReason) => (
    <NativeActionButton
      label={label}
      prominence={prominence}
      fill={false}
      disabled={disabled}
      onPress={() => onRelease(reason)}
    />
  );
  if (!takeoverRequested) return button(t("Release"), "secondary");
  return (
    <View style={styles.row}>
      {button(t("Skip"), "secondary", "skipped")}
      {button(t("I’m done"), "primary", "done")}
    </View>
  );
}

const styles = StyleSheet.create({ row: { flexDirection: "row", gap: 8 } });
