/** Takes back what a bot has changed in its own instructions. */
import { useState } from "react";
import { StyleSheet, Text, View } from "react-native";
import { rpc } from "@/client/rpc/rpc";
import { useI18n } from "@/i18n/useI18n";
import { dialogs } from "@/platform/dialogs";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";
import { useOneAnswer } from "./oneAnswer";

export interface InstructionUndoProps {
  botId: string;
  versionId: string;
  /** The instructions in force. The server refuses when somebody has changed them since. */
  instructions: string;
}

export function InstructionUndo({ botId, versionId, instructions }: InstructionUndoProps) {
  const { t } = useI18n();
  const { mutedForeground } = useMobileTokens();
  const { busy, run } = useOneAnswer();
  const [isRestored, setRestored] = useState(false);
  const undo = async () => {
    const input = { botId, versionId, expectedInstructions: instructions, undo: true };
    try {
      await rpc("bots/restoreInstructions", input);
      setRestored(true);
    } catch {
      dialogs.alert(t("Could not restore instructions"));
    }
  };
  return (
    <View style={styles.line}>
      <Text style={[typeScale.secondary, { color: mutedForeground }]}>
        {t("Instructions updated")}
      </Text>
      <NativeActionButton
        label={isRestored ? t("Restored") : t("Undo")}
        prominence="plain"
        size="compact"
        fill={false}
        disabled={busy || isRestored}
        onPress={() => void run(undo)}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: "row", alignItems: "center", gap: 4 },
});
