/**
 * The keyboard below a computer's screen. The phone's own one types into a field that nobody sees,
 * and beside it stand the keys that phones lack.
 */
import { type Ref, useCallback, useEffect, useRef, useState } from "react";
import { StyleSheet, TextInput, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useI18n } from "@/i18n/useI18n";
import { keyboard } from "@/platform/keyboard";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { useMobileTokens, useResolvedAppearance } from "@/ui/theme/useTheme";
import {
  commandsForKeyboardChange,
  computerKeyboardChanges,
  type KeyboardCommand,
  type KeyName,
} from "./keyboardCommands";

/**
 * `spoken` is a translation key and goes through `t` only while rendering, whereas `label` is
 * shown as it stands.
 */
const KEYS: readonly [name: KeyName, label: string, spoken: string][] = [
  ["ArrowLeft", "←", "Left"],
  ["ArrowDown", "↓", "Down"],
  ["ArrowUp", "↑", "Up"],
  ["ArrowRight", "→", "Right"],
];

interface Props {
  /** Keys reach the screen. */
  active: boolean;
  /**
   * Called once for each command, in the order in which they must be carried out.
   */
  onCommand: (command: KeyboardCommand) => void;
  /** The phone's own keyboard has opened or closed. */
  onOpen?: (isOpen: boolean) => void;
}

/**
 * Two sources feed `onCommand`: the buttons through `press`, and the hidden field through
 * `change`. Both share the `control` latch, which the Ctrl button toggles and the next command
 * uses up. Both also drop their input while the bar is not active.
 */
export function ComputerKeyboardBar({ active, onCommand, onOpen }: Props) {
  const { t } = useI18n();
  const { background, border } = useMobileTokens();
  const { bottom } = useSafeAreaInsets();
  const [control, setControl] = useState(false);
  const { input, isOpen, toggle, events } = useKeyboardFocus(active);

  // The cleanup reports false, so a parent is not left believing in an open keyboard after the bar
  // is gone. It also runs before each new report, and a new `onOpen` function on every render
  // would repeat the pair, so callers should keep it stable.
  useEffect(() => {
    onOpen?.(isOpen);
    return () => onOpen?.(false);
  }, [isOpen, onOpen]);

  const press = (name: KeyName) => {
    if (!active) return;
    // `control` is left out when it is not latched, because the command type allows only `true` or
    // nothing.
    onCommand({ type: "key", name, ...(control && { control: true }) });
    setControl(false);
  };
  // The latch survives a change that yields no command. When the phone replaces "teh" by "the",
  // there are no backspaces and no text, so Control still waits for the next key.
  const change = (backspaces: number, text: string) => {
    if (!active) return;
    const commands = commandsForKeyboardChange({ backspaces, text }, control);
    for (const command of commands) onCommand(command);
    if (commands.length > 0) setControl(false);
  };
  // With the keyboard closed the bar keeps clear of the bottom inset, but never by less than 8: an
  // inset of 34 gives 34, and 0 gives 8.
  const paddingBottom = isOpen ? 8 : Math.max(bottom, 8);
  const key = (name: KeyName, label: string, spoken: string) => (
    <BarButton key={name} label={label} spoken={spoken} onPress={() => press(name)} />
  );
  return (
    <View style={[styles.bar, { backgroundColor: background, borderColor: border, paddingBottom }]}>
      <HiddenField ref={input} {...events} onChange={change} onReturn={() => press("Return")} />
      <NativeActionButton
        accessibilityLabel={isOpen ? t("Hide keyboard") : t("Show keyboard")}
        icon={{ android: "keypad-outline" }}
        size="compact"
        prominence="secondary"
        fill
        selected={isOpen}
        onPress={toggle}
        style={styles.toggle}
      />
      {key("Escape", "Esc", t("Escape"))}
      {key("Tab", "Tab", t("Tab"))}
      <BarButton
        label={"Ctrl"}
        spoken={t("Control")}
        selected={control}
        onPress={() => setControl(!control)}
      />
      {KEYS.map(([name, label, spoken]) => key(name, label, t(spoken)))}
    </View>
  );
}

interface ButtonProps {
  label: string;
  spoken: string;
  selected?: boolean;
  onPress: () => void;
}

/**
 * The spoken name replaces the caption for screen readers, as a caption may be a bare arrow.
 */
const BarButton = ({ spoken, ...props }: ButtonProps) => (
  <NativeActionButton
    {...props}
    accessibilityLabel={spoken}
    size="compact"
    prominence="secondary"
    fill
    style={styles.key}
  />
);

/** The phone's keyboard stays open until the user closes it, also when something else is touched. */
function useKeyboardFocus(active: boolean) {
  const input = useRef<TextInput>(null);
  // Whether the keyboard should stay open, as opposed to `isOpen`, which follows the field's
  // focus. It is a ref so that `onBlur` reads the present value without waiting for a render.
  const keepsOpen = useRef(false);
  const [isOpen, setIsOpen] = useState(false);
  // `keepsOpen` must be cleared before the blur, otherwise `onBlur` would take the focus straight
  // back.
  const close = useCallback(() => {
    keepsOpen.current = false;
    setIsOpen(false);
    input.current?.blur();
  }, []);
  // On Android the back gesture can hide the keyboard while the field keeps its focus, and
  // focusing it again would then show nothing. Closing also blurs the field, so that `toggle` can
  // open it once more.
  useEffect(() => keyboard.onHidden(close), [close]);
  // The cleanup clears the wish to stay open when `active` changes or the bar unmounts, so a late
  // blur does not focus the field again.
  useEffect(() => {
    if (!active) close();
    return () => {
      keepsOpen.current = false;
    };
  }, [active, close]);
  // Opening only asks for focus. `isOpen` turns true in `onFocus`, once the field really has it.
  const toggle = () => {
    if (!active) return;
    if (isOpen) return close();
    keepsOpen.current = true;
    input.current?.focus();
  };
  const onBlur = () => {
    if (keepsOpen.current) input.current?.focus();
    else setIsOpen(false);
  };
  return { input, isOpen, toggle, events: { onFocus: () => setIsOpen(true), onBlur } };
}

interface FieldProps {
  ref: Ref<TextInput>;
  onFocus: () => void;
  onBlur: () => void;
  onChange: (backspaces: number, text: string) => void;
  onReturn: () => void;
}

/** A Backspace may come as a key, as a change of the text, or as both in either order. */
const SAME_BACKSPACE_MS = 50;

function HiddenField({ ref, onFocus, onBlur, onChange, onReturn }: FieldProps) {
  const { t } = useI18n();
  const keyboardAppearance = useResolvedAppearance();
  // The field's content as last reported, against which the next change is compared. A ref keeps
  // it current for events that arrive before the next render.
  const text = useRef("");
  // When a text change last deleted something whose key has not come yet. Negative infinity means
  // none, as the time since then is never below the limit.
  const deletedAt = useRef(Number.NEGATIVE_INFINITY);
  // Set when the key came before its text change, so that this change leaves no time behind that
  // would swallow the next Backspace.
  const keyCameFirst = useRef(false);
  const [selection, setSelection] = useState<{ start: number; end: number }>();

  // Going from "ab" to "a" reports one backspace and notes the time, and a key event within 50 ms
  // is then ignored. Clearing `selection` releases the caret that was forced to the old end.
  const changed = (next: string) => {
    const { backspaces, text: typed } = computerKeyboardChanges(text.current, next);
    text.current = next;
    setSelection(undefined);
    if (backspaces > 0 && !keyCameFirst.current) deletedAt.current = Date.now();
    keyCameFirst.current = false;
    onChange(backspaces, typed);
  };
  // The noted time is used up at once, so one text change cancels one key event at most.
  const backspacePressed = () => {
    const isSame = Date.now() - deletedAt.current < SAME_BACKSPACE_MS;
    deletedAt.current = Number.NEGATIVE_INFINITY;
    if (isSame) return;
    // An empty field has nothing to delete, so that only the key tells of it.
    if (text.current === "") onChange(1, "");
    else keyCameFirst.current = true;
  };
  return (
    <TextInput
      ref={ref}
      accessibilityLabel={t("Computer keyboard")}
      // Of all kinds this one alone keeps phones from replacing and learning words.
      keyboardType="visible-password"
      keyboardAppearance={keyboardAppearance}
      autoCapitalize="none"
      autoCorrect={false}
      spellCheck={false}
      autoComplete="off"
      submitBehavior="submit"
      selection={selection}
      onSelectionChange={({ nativeEvent: { selection: at } }) => {
        // Only changes at the end of the text can be turned into commands, so a caret or selection
        // that lies before the end is moved back there.
        const end = text.current.length;
        if (at.start < end || at.end < end) setSelection({ start: end, end });
      }}
      onFocus={onFocus}
      onBlur={onBlur}
      onChangeText={changed}
      onKeyPress={({ nativeEvent }) => nativeEvent.key === "Backspace" && backspacePressed()}
      onSubmitEditing={onReturn}
      style={styles.field}
    />
  );
}

/**
 * The field is tiny and nearly transparent but still laid out, so it can take the focus that opens
 * the phone's keyboard.
 */
const styles = StyleSheet.create({
  bar: {
    flexDirection: "row",
    gap: 4,
    paddingTop: 8,
    paddingHorizontal: 8,
    borderTopWidth: StyleSheet.hairlineWidth,
  },
  field: { position: "absolute", left: 0, bottom: 0, width: 1, height: 1, opacity: 0.02 },
  toggle: { width: 40 },
  key: { flex: 1 },
});
