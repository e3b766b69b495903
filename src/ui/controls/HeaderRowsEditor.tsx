/** Edits the headers that the app or a model's provider sends along with each request. */
import { useI18n } from "@/i18n/useI18n";
import { useMobileTokens } from "../theme/useTheme";
import { NativeSymbol } from "./NativeSymbol";
import { SettingsGroup, SettingsInputRow, SettingsRow } from "./SettingsGroup";
import { verbatim } from "./verbatim";

/**
 * Either part may be empty: a row that was just added has "" for both.
 */
export interface HeaderRow {
  name: string;
  value: string;
}

interface EditorProps {
  rows: readonly HeaderRow[];
  /** Receives the whole new list. */
  onChange: (rows: HeaderRow[]) => void;
  disabled?: boolean;
  /** Whether the service keeps a value for this row that the device doesn't know. */
  savedValuePlaceholder?: (row: HeaderRow) => boolean;
}

/**
 * Only adding stops here. A longer list that is passed in is still shown in full and can be
 * edited.
 */
const MAX_ROWS = 8;
/**
 * Used as a placeholder only. It never becomes a row's value, so it can't reach onChange.
 */
const SAVED_VALUE = "••••••••";

/**
 * The rows belong to the caller. Each edit, removal or addition builds a new list and hands it to
 * onChange, without checking for empty or repeated names.
 */
export function HeaderRowsEditor(props: EditorProps) {
  const { rows, onChange, disabled = false, savedValuePlaceholder } = props;
  const { t } = useI18n();
  const { link } = useMobileTokens();
  // Applies to the "Add header" row alone. With eight rows it is dimmed, and removing one makes it
  // usable again.
  const isFull = disabled || rows.length >= MAX_ROWS;
  // Replaces one row by a merged copy and leaves the list that was passed in untouched. For rows
  // A=1 and B=2, change(1, { value: "3" }) gives A=1 and B=3, and A stays the same object.
  const change = (at: number, part: Partial<HeaderRow>) =>
    onChange(rows.map((row, index) => (index === at ? { ...row, ...part } : row)));
  // Rows are keyed by position because a name can be empty, repeated or half typed. With the name
  // as key, every letter would mount a new field and lose the focus. The heading stands above the
  // first row only, so an empty list shows none.
  return (
    <>
      {rows.map((row, at) => (
        <SettingsGroup key={at} label={at === 0 ? t("Headers") : undefined}>
          <SettingsInputRow
            {...verbatim}
            accessibilityLabel={t("Header name")}
            placeholder={t("Header name")}
            maxLength={256}
            editable={!disabled}
            value={row.name}
            onChangeText={(name) => change(at, { name })}
          />
          <SettingsInputRow
            {...verbatim}
            accessibilityLabel={t("Header value")}
            placeholder={savedValuePlaceholder?.(row) ? SAVED_VALUE : t("Header value")}
            secureTextEntry
            importantForAutofill="no"
            maxLength={1024}
            editable={!disabled}
            value={row.value}
            onChangeText={(value) => change(at, { value })}
          />
          <SettingsRow
            title={t("Remove header")}
            accessibilityLabel={t("Remove header")}
            destructive
            dimmed={disabled}
            disabled={disabled}
            onPress={() => onChange(rows.filter((_, index) => index !== at))}
          />
        </SettingsGroup>
      ))}
      <SettingsGroup>
        <SettingsRow
          title={t("Add header")}
          accessibilityLabel={t("Add header")}
          tinted
          leading={<NativeSymbol android="add" color={link} />}
          dimmed={isFull}
          disabled={isFull}
          onPress={() => onChange([...rows, { name: "", value: "" }])}
        />
      </SettingsGroup>
    </>
  );
}
