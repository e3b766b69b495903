/** The round buttons around the text field. */
import { memo, type ReactElement } from "react";
import { Pressable, StyleSheet } from "react-native";
import { useI18n } from "@/i18n/useI18n";
import { MenuView } from "@/ui/controls/MenuView";
import type { MenuAction } from "@/ui/controls/menuActions";
import { NativeSymbol } from "@/ui/controls/NativeSymbol";
import { withAlpha } from "@/ui/theme/colors";
import { androidRipple, useMobileTokens } from "@/ui/theme/useTheme";
import { COMPOSER_BUTTON_SIZE } from "./composerStyles";

interface AttachProps {
  actions: readonly MenuAction[];
  onPick: (actionId: string) => void;
}

/** The menu is more work to draw than the whole composer, which is drawn for each letter. */
export const AttachButton = memo(function AttachButton({ actions, onPick }: AttachProps) {
  const { t } = useI18n();
  const { glassFill, glassStroke, foreground } = useMobileTokens();
  return (
    <MenuView actions={actions} onPressAction={({ nativeEvent }) => onPick(nativeEvent.event)}>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={t("Attach file")}
        style={[
          styles.round,
          styles.outlined,
          { backgroundColor: glassFill, borderColor: glassStroke },
        ]}
        android_ripple={androidRipple()}
      >
        <NativeSymbol android="add" size={22} color={foreground} />
      </Pressable>
    </MenuView>
  );
});

interface ButtonProps {
  disabled?: boolean;
  onPress: () => void;
}

export function SendButton({ disabled, busy, onPress }: ButtonProps & { busy: boolean }) {
  const { t } = useI18n();
  const { primaryForeground } = useMobileTokens();
  return (
    <PrimaryButton label={t("Send")} disabled={disabled} busy={busy} onPress={onPress}>
      <NativeSymbol android="arrow-up" size={20} color={primaryForeground} />
    </PrimaryButton>
  );
}

export function CallButton({ onPress }: ButtonProps) {
  const { t } = useI18n();
  const { primaryForeground } = useMobileTokens();
  return (
    <PrimaryButton label={t("Call")} onPress={onPress}>
      <NativeSymbol android="pulse-outline" size={20} color={primaryForeground} />
    </PrimaryButton>
  );
}

interface PrimaryProps extends ButtonProps {
  label: string;
  busy?: boolean;
  children: ReactElement;
}

function PrimaryButton({ label, disabled = false, busy = false, onPress, children }: PrimaryProps) {
  const { primary, primaryForeground } = useMobileTokens();
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      aria-busy={busy}
      disabled={disabled}
      hitSlop={NEAR}
      onPress={onPress}
      android_ripple={androidRipple(withAlpha(primaryForeground, 0.2))}
      style={[styles.small, { backgroundColor: primary }, disabled && styles.disabled]}
    >
      {children}
    </Pressable>
  );
}

export function StopButton({ disabled = false, onPress }: ButtonProps) {
  const { t } = useI18n();
  const { muted, foreground } = useMobileTokens();
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={t("Stop")}
      disabled={disabled}
      hitSlop={NEAR}
      onPress={onPress}
      android_ripple={androidRipple()}
      style={[styles.small, { backgroundColor: muted }, disabled && styles.disabled]}
    >
      <NativeSymbol android="stop" size={16} color={foreground} />
    </Pressable>
  );
}

const SMALL = 34;
/** How far beside a small button a touch still counts. */
const NEAR = 5;

const styles = StyleSheet.create({
  round: {
    width: COMPOSER_BUTTON_SIZE,
    height: COMPOSER_BUTTON_SIZE,
    borderRadius: COMPOSER_BUTTON_SIZE / 2,
    alignItems: "center",
    justifyContent: "center",
    overflow: "hidden",
  },
  outlined: { borderWidth: StyleSheet.hairlineWidth },
  small: {
    width: SMALL,
    height: SMALL,
    borderRadius: SMALL / 2,
    alignItems: "center",
    justifyContent: "center",
    overflow: "hidden",
  },
  disabled: { opacity: 0.5 },
});
