/** Earlier instructions of a bot, each shown in full before it is taken back. */
import { Pressable, StyleSheet } from "react-native";
import type { Bot } from "@/contract/bots/bots";
import { dateLocaleForUi } from "@/i18n/activeLocale";
import { useI18n } from "@/i18n/useI18n";
import { dialogs } from "@/platform/dialogs";
import { dateText } from "@/shared/locale/dateText";
import { MenuView } from "@/ui/controls/MenuView";
import { NativeSymbol } from "@/ui/controls/NativeSymbol";
import { useMobileTokens } from "@/ui/theme/useTheme";

const SAVED_AT = {
  day: "numeric",
  month: "short",
  year: "numeric",
  hour: "2-digit",
  minute: "2-digit",
} as const;

interface Props {
  versions: NonNullable<Bot["instructionHistory"]>;
  disabled: boolean;
  onRestore: (versionId: string) => void;
}

export function InstructionHistory({ versions, disabled, onRestore }: Props) {
  const { t } = useI18n();
  const { mutedForeground } = useMobileTokens();
  const choose = (versionId: string) => {
    const version = versions.find(({ id }) => id === versionId);
    if (!version || disabled) return;
    dialogs.alert(t("Restore"), version.instructions, [
      { text: t("Cancel"), style: "cancel" },
      { text: t("Restore"), onPress: () => onRestore(versionId) },
    ]);
  };
  return (
    <MenuView
      actions={versions.map(({ id, createdAt, reason }) => ({
        id,
        title: `${dateText(new Date(createdAt), dateLocaleForUi(), SAVED_AT)} (${t(reason)})`,
      }))}
      onPressAction={({ nativeEvent }) => choose(nativeEvent.event)}
    >
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={t("Instruction history")}
        disabled={disabled}
        style={styles.trigger}
      >
        <NativeSymbol android="time-outline" size={18} color={mutedForeground} />
      </Pressable>
    </MenuView>
  );
}

const styles = StyleSheet.create({
  trigger: { width: 44, height: 44, alignItems: "center", justifyContent: "center" },
});
