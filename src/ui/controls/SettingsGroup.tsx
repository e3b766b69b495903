/** Lists of settings: captioned cards of rows, in the manner of the device's own settings. */
import {
  Children,
  Fragment,
  isValidElement,
  type ReactElement,
  type ReactNode,
  type Ref,
} from "react";
import {
  type AccessibilityProps,
  Pressable,
  type PressableProps,
  StyleSheet,
  Text,
  TextInput,
  type TextInputProps,
  View,
} from "react-native";
import { GentleHeight } from "../layout/GentleHeight";
import { mobileTokens } from "../theme/appearanceStore";
import { androidRipple, native, useThemedStyles } from "../theme/useTheme";
import { typeScale } from "../tokens/tokens";
import { NativeSwitch } from "./NativeSwitch";
import { Checkmark, Chevron } from "./NativeSymbol";
import { useLargerText, useStackedSettings } from "./textScaling";

interface GroupProps {
  label?: string | undefined;
  accessibilityLabel?: string;
  footer?: string | undefined;
  children?: ReactNode;
}

/** Leaves itself out when none of its rows is there. */
export function SettingsGroup({ label, accessibilityLabel, footer, children }: GroupProps) {
  const styles = useThemedStyles(createSettingsStyles);
  const rows = rowsOf(children);
  if (rows.length === 0) return null;
  return (
    <View style={styles.group} accessibilityLabel={accessibilityLabel}>
      {label ? <SettingsLabel>{label}</SettingsLabel> : null}
      <View style={styles.card}>
        <View style={styles.rows}>{separated(rows)}</View>
      </View>
      {footer ? <SettingsFooter>{footer}</SettingsFooter> : null}
    </View>
  );
}

const rowsOf = (children: ReactNode) =>
  Children.toArray(children).filter((child) => isValidElement(child));

/** Each row brings the line above it, and late rows have their own. */
const separated = (rows: readonly ReactElement[]) =>
  rows.map((row) => (
    <Fragment key={row.key}>
      {row.type !== LateRows && <Separator />}
      {row}
    </Fragment>
  ));

function Separator() {
  const styles = useThemedStyles(createSettingsStyles);
  const stacked = useStackedSettings();
  return <View style={[styles.separator, stacked && styles.compactSeparator]} />;
}

/** Rows that may be known only after their group stands, or come and go while it does. */
export const LateRows = ({ children }: { children: ReactNode }) => (
  <GentleHeight>{separated(rowsOf(children))}</GentleHeight>
);

export function SettingsLabel({ children }: { children: ReactNode }) {
  const styles = useThemedStyles(createSettingsStyles);
  const stacked = useStackedSettings();
  return (
    <Text accessibilityRole="header" style={[styles.groupLabel, stacked && styles.compactLabel]}>
      {children}
    </Text>
  );
}

/** A caption that ends in something to do about all that stands below it. */
export function SettingsHeading({ label, children }: { label: string; children: ReactNode }) {
  const styles = useThemedStyles(createSettingsStyles);
  return (
    <View style={styles.heading}>
      <SettingsLabel>{label}</SettingsLabel>
      {children}
    </View>
  );
}

export function SettingsFooter({ children }: { children: ReactNode }) {
  const styles = useThemedStyles(createSettingsStyles);
  const stacked = useStackedSettings();
  return <Text style={[styles.footer, stacked && styles.compactLabel]}>{children}</Text>;
}

/** Keeps the room of a text that isn't known yet. With large text a value has a line of its own. */
export const UNKNOWN_TEXT = "\u00a0";

export interface RowProps extends Omit<PressableProps, "children" | "style"> {
  title: string;
  detail?: string | undefined;
  value?: string | undefined;
  valueTone?: "warning" | "destructive" | undefined;
  /** "down" for a row that opens a menu, or that is open itself. */
  chevron?: "right" | "down" | undefined;
  prominent?: boolean | undefined;
  tinted?: boolean | undefined;
  destructive?: boolean | undefined;
  dimmed?: boolean | undefined;
  /** In long lists: title and detail take a line each. */
  short?: boolean;
  /** For one of several that can be chosen: whether it is. */
  checked?: boolean;
  leading?: ReactNode;
  trailing?: ReactNode;
  /** Something to press by itself, beside a row that can be pressed too. */
  control?: ReactNode;
}

export function SettingsRow(props: RowProps) {
  const {
    title,
    detail,
    value,
    valueTone,
    chevron,
    prominent,
    tinted,
    destructive,
    dimmed,
    short,
    checked,
    leading,
    trailing,
    control,
    ...pressable
  } = props;
  const styles = useThemedStyles(createSettingsStyles);
  const stacked = useStackedSettings();
  const lines = useLargerText() ? 2 : 1;
  const tone = { warning: styles.valueWarning, destructive: styles.destructive };
  const ending = (
    <>
      {value ? (
        <Text
          numberOfLines={stacked ? undefined : lines}
          style={[styles.value, !stacked && styles.inlineValue, valueTone && tone[valueTone]]}
        >
          {value}
        </Text>
      ) : null}
      {trailing}
    </>
  );
  const content = (
    <>
      {leading}
      <View style={styles.titleColumn}>
        <Text
          numberOfLines={short ? 1 : undefined}
          style={[
            styles.title,
            prominent && styles.prominent,
            tinted && styles.tinted,
            destructive && styles.destructive,
          ]}
        >
          {title}
        </Text>
        {detail ? (
          <Text numberOfLines={short ? 1 : undefined} style={styles.detail}>
            {detail}
          </Text>
        ) : null}
        {stacked && ending}
      </View>
      {!stacked && ending}
      {checked && <Checkmark />}
      {chevron && (
        <View aria-hidden importantForAccessibility="no-hide-descendants">
          <Chevron expanded={chevron === "down"} />
        </View>
      )}
    </>
  );
  const style = [
    styles.row,
    stacked && styles.compactRow,
    dimmed && styles.dimmed,
    control != null && styles.besideControl,
  ];
  const row = pressable.onPress ? (
    <Pressable
      accessibilityRole={checked === undefined ? "button" : "radio"}
      aria-checked={checked}
      android_ripple={androidRipple()}
      {...pressable}
      style={style}
    >
      {content}
    </Pressable>
  ) : (
    <View {...accessibilityOf(pressable)} style={style}>
      {content}
    </View>
  );
  if (control == null) return row;
  return (
    <View style={styles.shared}>
      {row}
      {control}
    </View>
  );
}

/** What a row that can't be pressed still tells. */
const accessibilityOf = (props: PressableProps): AccessibilityProps =>
  Object.fromEntries(
    Object.entries(props).filter(([name]) =>
      /^(accessib|aria-|role$|onAccessibilityAction$)/.test(name),
    ),
  );

interface SwitchRowProps {
  label: string;
  accessibilityLabel?: string;
  detail?: string | undefined;
  value: boolean;
  disabled?: boolean;
  onChange: (value: boolean) => void;
}

export function SettingsSwitch(props: SwitchRowProps) {
  const { label, accessibilityLabel = label, detail, value, disabled, onChange } = props;
  const styles = useThemedStyles(createSettingsStyles);
  const stacked = useStackedSettings();
  const control = (
    <NativeSwitch
      value={value}
      disabled={disabled}
      onValueChange={onChange}
      accessibilityLabel={accessibilityLabel}
      accessibilityHint={detail}
    />
  );
  return (
    <View style={[styles.row, stacked && styles.compactRow]}>
      <View style={styles.titleColumn}>
        {/* The switch says the same. */}
        <Text importantForAccessibility="no" style={styles.title}>
          {label}
        </Text>
        {detail ? (
          <Text importantForAccessibility="no" style={styles.detail}>
            {detail}
          </Text>
        ) : null}
        {stacked && <View style={styles.stackedSwitch}>{control}</View>}
      </View>
      {!stacked && control}
    </View>
  );
}

export function SettingsInputRow(props: TextInputProps & { ref?: Ref<TextInput> }) {
  const styles = useThemedStyles(createSettingsStyles);
  const stacked = useStackedSettings();
  const style = [
    styles.row,
    styles.title,
    stacked && styles.compactRow,
    props.multiline && styles.longText,
  ];
  return <TextInput placeholderTextColor={native.tertiaryLabel} {...props} style={style} />;
}

/** A browser's hairline is a whole point wide, and two of them would be a bar. */
const SEPARATOR_HEIGHT = Math.min(1, 2 * StyleSheet.hairlineWidth);

function createSettingsStyles() {
  const { destructive, link, warning } = mobileTokens();
  return StyleSheet.create({
    group: { gap: 7 },
    groupLabel: { color: native.secondaryLabel, ...typeScale.caption, paddingStart: 16 },
    heading: {
      flexDirection: "row",
      flexWrap: "wrap",
      alignItems: "center",
      justifyContent: "space-between",
      columnGap: 12,
    },
    footer: { color: native.secondaryLabel, ...typeScale.caption, paddingHorizontal: 16 },
    card: { borderRadius: 16, overflow: "hidden", backgroundColor: native.groupedCell },
    // The card cuts off the line above its first row.
    rows: { marginTop: -SEPARATOR_HEIGHT },
    separator: {
      height: SEPARATOR_HEIGHT,
      marginStart: 16,
      backgroundColor: native.separator,
    },
    row: {
      minHeight: 52,
      paddingHorizontal: 16,
      paddingVertical: 12,
      flexDirection: "row",
      alignItems: "center",
      gap: 12,
    },
    shared: { flexDirection: "row", alignItems: "center", paddingEnd: 16 },
    besideControl: { flex: 1, paddingEnd: 12 },
    compactLabel: { paddingStart: 12 },
    compactSeparator: { marginStart: 12 },
    compactRow: { paddingHorizontal: 12, gap: 8 },
    titleColumn: { flex: 1, gap: 2 },
    stackedSwitch: { alignSelf: "flex-start", marginTop: 6 },
    title: { color: native.label, fontSize: 17 },
    longText: { minHeight: 96, textAlignVertical: "top" },
    prominent: { fontSize: 20, fontWeight: "600" },
    detail: { color: native.secondaryLabel, ...typeScale.caption },
    destructive: { color: destructive },
    tinted: { color: link },
    valueWarning: { color: warning },
    value: { flexShrink: 1, color: native.secondaryLabel, fontSize: 17 },
    inlineValue: { maxWidth: "60%", textAlign: "right" },
    dimmed: { opacity: 0.45 },
  });
}
