/** Whether a bot works on the computer that all bots share, or on one of its own. */
import { StyleSheet, Text, View } from "react-native";
import type { Bot } from "@/contract/bots/bots";
import { BOT_COMPUTER_MODES } from "@/contract/bots/botValues";
import { useI18n } from "@/i18n/useI18n";
import { NativeSegmentedControl } from "@/ui/controls/NativeSegmentedControl";
import { native } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";

type Mode = (typeof BOT_COMPUTER_MODES)[number];

interface Props {
  /** A mode that is not offered here selects nothing. */
  value: Bot["computerMode"] | undefined;
  onChange: (mode: Mode) => void;
  disabled?: boolean;
  /** Without a card and a title of its own. */
  plain?: boolean;
}

export function ComputerModePicker({ value, onChange, disabled = false, plain = false }: Props) {
  const { t } = useI18n();
  const labels: Record<Mode, string> = { team: t("Team"), dedicated: t("Private") };
  const control = (
    <NativeSegmentedControl
      accessibilityLabel={t("Computer")}
      options={BOT_COMPUTER_MODES.map((mode) => ({ value: mode, label: labels[mode] }))}
      value={BOT_COMPUTER_MODES.find((mode) => mode === value)}
      onChange={onChange}
      disabled={disabled}
    />
  );
  if (plain) return control;
  return (
    <View style={[styles.card, { backgroundColor: native.groupedCell }]}>
      <Text accessibilityRole="header" style={[typeScale.headline, { color: native.label }]}>
        {t("Computer")}
      </Text>
      {control}
    </View>
  );
}

const styles = StyleSheet.create({ card: { borderRadius: 16, padding: 16, gap: 12 } });
