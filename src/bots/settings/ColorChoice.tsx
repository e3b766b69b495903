import { Pressable, StyleSheet, View } from "react-native";
import { parseBotAvatarValue } from "@/contract/bots/avatar";
import { BOT_COLORS } from "@/contract/bots/botValues";
import { useI18n } from "@/i18n/useI18n";
import { SettingsLabel } from "@/ui/controls/SettingsGroup";
import { useMobileTokens } from "@/ui/theme/useTheme";

interface Props {
  /** An avatar value. None of the colours is checked for a picture. */
  value: string;
  onChange: (color: string) => void;
}

export function ColorChoice({ value, onChange }: Props) {
  const { t } = useI18n();
  const { foreground } = useMobileTokens();
  const avatar = parseBotAvatarValue(value);
  const current = "color" in avatar ? avatar.color.toUpperCase() : undefined;
  return (
    <View accessibilityRole="radiogroup" accessibilityLabel={t("Color")} style={styles.choice}>
      <SettingsLabel>{t("Color")}</SettingsLabel>
      <View style={styles.swatches}>
        {BOT_COLORS.map((color, at) => (
          <Pressable
            key={color}
            accessibilityRole="radio"
            accessibilityLabel={t("Color {number}", { number: String(at + 1) })}
            aria-checked={color === current}
            hitSlop={4}
            onPress={() => onChange(color)}
            style={[
              styles.swatch,
              { backgroundColor: color, borderColor: color === current ? foreground : color },
            ]}
          />
        ))}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  choice: { gap: 8 },
  // On a narrow phone the colours move together, so that they stay in one row.
  swatches: {
    flexDirection: "row",
    justifyContent: "space-between",
    maxWidth: 356,
    paddingHorizontal: 16,
  },
  swatch: { width: 36, height: 36, borderRadius: 18, borderWidth: 3 },
});
