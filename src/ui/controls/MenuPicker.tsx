/** Choices in a menu, and the labelled row that shows the current one. */
import { cloneElement, type ReactElement } from "react";
import { Pressable, type PressableProps, StyleSheet, Text, View } from "react-native";
import { mobileTokens } from "../theme/appearanceStore";
import { androidRipple, native, useThemedStyles } from "../theme/useTheme";
import { MenuView } from "./MenuView";
import { Chevron, MenuChevron } from "./NativeSymbol";
import { useStackedSettings } from "./textScaling";

/**
 * The key is what onChange reports and the label is what people read. Keys also become the ids of
 * menu entries, so they should differ within one list.
 */
export interface Choice {
  key: string;
  label: string;
}

interface MenuPickerMenuProps {
  label: string;
  choices: readonly Choice[];
  value: string | undefined;
  onChange: (key: string) => void;
  disabled?: boolean;
  /**
   * One element that accepts aria-disabled, since the menu clones it to add that.
   */
  children: ReactElement<Pick<PressableProps, "aria-disabled">>;
}

/** Keeps its ids apart from those of other menus. */
const PREFIX = "choice:";

export function MenuPickerMenu(props: MenuPickerMenuProps) {
  const { choices, value, onChange, disabled = false, children } = props;
  // Blocking pointer events stops touches but not keyboards or screen readers. That is why
  // disabled is also set on each entry and on the child, and checked again when a choice arrives.
  return (
    <View pointerEvents={disabled ? "none" : "auto"} style={styles.stretched}>
      <MenuView
        isRow
        actions={choices.map(({ key, label }) => ({
          id: PREFIX + key,
          title: label,
          state: key === value ? "on" : "off",
          attributes: { disabled },
        }))}
        onPressAction={({ nativeEvent: { event } }) => {
          // Takes the prefix off again: "choice:dark" reports "dark". Only the first seven
          // characters go, so a key may contain the prefix itself. An event without the prefix is
          // ignored.
          if (!disabled && event.startsWith(PREFIX)) onChange(event.slice(PREFIX.length));
        }}
      >
        {cloneElement(children, { "aria-disabled": disabled })}
      </MenuView>
    </View>
  );
}

interface MenuPickerProps {
  label: string;
  choices: readonly Choice[];
  value: string | undefined;
  onChange: (key: string) => void;
  /** Opens something else than a menu. */
  onPress?: () => void;
  disabled?: boolean;
  divider?: boolean;
  plain?: boolean;
  showLabel?: boolean;
}

/**
 * Has two forms with the same content. With onPress the row is a plain button, and choices only
 * supply the text of the current value. Without it the row stands inside MenuPickerMenu, which
 * opens the choices.
 */
export function MenuPicker(props: MenuPickerProps) {
  const { label, choices, value, onPress, divider, plain, showLabel = true } = props;
  const themed = useThemedStyles(createStyles);
  // An unknown or undefined value shows the first choice's label, and an empty list shows nothing.
  // The menu makes no such assumption: it marks an entry only when its key equals value.
  const shown = (choices.find(({ key }) => key === value) ?? choices[0])?.label ?? "";
  // The hook comes first so that it runs on every render. Behind showLabel it would be skipped at
  // times, which React doesn't allow. Inline, the value is kept to one line at the right;
  // otherwise it may wrap.
  const isInline = !useStackedSettings() && showLabel;
  const border = divider && themed.divider;
  const row = [themed.row, plain && themed.plainRow];
  // The label replaces the texts inside for screen readers, so the current choice has to be given
  // separately as the value.
  const accessibility: PressableProps = {
    accessibilityLabel: label,
    accessibilityRole: "button",
    "aria-valuetext": shown,
  };
  const content = (
    <>
      <View style={[themed.texts, isInline && themed.inlineTexts]}>
        {showLabel && <Text style={[themed.label, plain && themed.plainText]}>{label}</Text>}
        <Text
          numberOfLines={isInline ? 1 : undefined}
          style={[themed.value, plain && themed.plainText, isInline && themed.inlineValue]}
        >
          {shown}
        </Text>
      </View>
      {onPress ? <Chevron /> : <MenuChevron />}
    </>
  );
  if (onPress) {
    return (
      <Pressable
        {...accessibility}
        onPress={onPress}
        style={({ pressed }) => [row, border, pressed && themed.pressed]}
      >
        {content}
      </Pressable>
    );
  }
  // The Pressable has no onPress of its own, because the menu around it does the opening. The
  // divider sits on the outer view, outside the area that gives feedback.
  return (
    <View style={border}>
      <MenuPickerMenu {...props}>
        <Pressable {...accessibility} android_ripple={androidRipple()} style={row}>
          {content}
        </Pressable>
      </MenuPickerMenu>
    </View>
  );
}

const styles = StyleSheet.create({ stretched: { alignSelf: "stretch" } });

/**
 * Reads the tokens when called, not when the module loads, so the colours are those of the
 * appearance at that time.
 */
const createStyles = () => {
  const { foreground } = mobileTokens();
  return StyleSheet.create({
    row: {
      minHeight: 52,
      paddingHorizontal: 16,
      flexDirection: "row",
      alignItems: "center",
      gap: 8,
    },
    plainRow: { paddingHorizontal: 0, minHeight: 44 },
    label: { flexShrink: 1, color: native.label, fontSize: 16 },
    value: { color: native.secondaryLabel, fontSize: 16 },
    texts: { flex: 1, paddingVertical: 8 },
    inlineTexts: { flexDirection: "row", alignItems: "center", gap: 8 },
    inlineValue: { flex: 1, textAlign: "right" },
    plainText: { color: foreground, fontSize: 14 },
    pressed: { backgroundColor: native.fillPressed },
    divider: { borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: native.separator },
  });
};
