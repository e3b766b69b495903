/** The buttons with which the computer changes hands, and its screen comes back. */
import { StyleSheet, View } from "react-native";
import { useI18n } from "@/i18n/useI18n";
import { NativeActionButton, type Prominence } from "@/ui/controls/NativeActionButton";
import type { BotComputer } from "./useBotComputer";
import type { ReleaseReason } from "./useComputerControl";

interface Props {
  computer: BotComputer;
  onTake: () => void;
}

/** Takes the computer over, or gives it back to the bot. */
export function ControlActions({ computer, onTake }: Props) {
  const { t } = useI18n();
  if (computer.isMine) return <ComputerReleaseActions computer={computer} />;
  return (
    <NativeActionButton
      label={t("Take control")}
      prominence="secondary"
      busy={computer.control.isTaking}
      disabled={computer.control.isBooting}
      onPress={onTake}
    />
  );
}

function ComputerReleaseActions({ computer }: { computer: BotComputer }) {
  const { t } = useI18n();
  const button = (label: string, prominence: Prominence, reason?: ReleaseReason) => (
    <NativeActionButton
      label={label}
      prominence={prominence}
      fill={false}
      disabled={computer.isReleasing}
      onPress={() => void computer.release(reason)}
    />
  );
  // Only a bot that has asked for something wants to know whether it was done.
  if (!computer.now.status?.takeoverRequested) return button(t("Release"), "secondary");
  return (
    <View style={styles.row}>
      {button(t("Skip"), "secondary", "skipped")}
      {button(t("I’m done"), "primary", "done")}
    </View>
  );
}

export function RetryScreen({ computer: { now, screen } }: { computer: BotComputer }) {
  const { t } = useI18n();
  if (!now.isRunning || !screen.error?.canRetry) return null;
  return <NativeActionButton label={t("Retry screen")} onPress={() => void screen.reload()} />;
}

const styles = StyleSheet.create({ row: { flexDirection: "row", flexWrap: "wrap", gap: 8 } });
