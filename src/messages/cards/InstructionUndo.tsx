/** Takes back what a bot has changed in its own instructions. */
import { useState } from "react";
import { StyleSheet, Text, View } from "react-native";
import { rpc } from "@/client/rpc/rpc";
import { useI18n } from "@/i18n/useI18n";
import { dialogs } from "@/platform/dialogs";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";

export interface InstructionUndoProps {
  botId: string;
  versionId: string;
  /** Those that are in force now. The server refuses when somebody has changed them since. */
  instructions: string;
}

export function InstructionUndo({ botId, versionId, instructions }: InstructionUndoProps) {
  const { t } = useI18n();
  const { mutedForeground } = useMobileTokens();
  const [state, setState] = useState<"idle" | "busy" | "restored">("idle");
  const undo = async () => {
    setState("busy");
    const input = { botId, versionId, expectedInstructions: instructions, undo: true };
    try {
      await rpc("bots/restoreInstructions", input);
      setState("restored");
    } catch {
      dialogs.alert(t("Could not restore instructions"));
      setState("idle");
    }
  };
  return (
    <View style={styles.line}>
      <Text style={[typeScale.secondary, { color: mutedForeground }]}>
        {t("Instructions updated")}
      </Text>
      <NativeActionButton
        label={state === "restored" ? t("Restored") : t("Undo")}
        prominence="plain"
        size="compact"
        fill={false}
        disabled={state !== "idle"}
        onPress={() => void undo()}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: "row", alignItems: "center", gap: 4 },
});
