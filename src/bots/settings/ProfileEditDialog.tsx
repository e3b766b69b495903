import { useState } from "react";
import { Pressable, StyleSheet, Text } from "react-native";
import { t } from "@/i18n/translate";
import { NativeSymbol } from "@/ui/controls/NativeSymbol";
import { TextFieldDialog } from "@/ui/controls/TextFieldDialog";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";

interface Props {
  value: string;
  /** Names the dialog and its field. */
  label: string;
  editLabel: string;
  maxLength: number;
  /** Shows a plus in place of the value and its pencil, for something new. */
  adds?: boolean;
  /** Gets the text without blanks around it. */
  onCommit: (text: string) => void;
}

/** One line of text as a button, and the small dialog that changes it. */
export function ProfileEditDialog(props: Props) {
  const { value, label, editLabel, maxLength, adds = false, onCommit } = props;
  const { foreground, mutedForeground } = useMobileTokens();
  const [draft, setDraft] = useState<string>();
  const close = () => setDraft(undefined);
  const commit = (typed: string) => {
    if (typed.length > maxLength) return;
    close();
    onCommit(typed.trim());
  };
  return (
    <>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={editLabel}
        accessibilityValue={value ? { text: value } : undefined}
        onPress={() => setDraft(value)}
        style={adds ? styles.plus : styles.value}
      >
        {adds ? (
          <NativeSymbol android="add" size={20} />
        ) : (
          <>
            <Text style={[typeScale.title, styles.text, { color: foreground }]}>{value}</Text>
            <NativeSymbol android="pencil" size={16} color={mutedForeground} />
          </>
        )}
      </Pressable>
      {draft !== undefined && (
        <TextFieldDialog
          title={label}
          label={label}
          submitLabel={t("Save")}
          value={draft}
          saving={false}
          input={{ maxLength }}
          onChange={setDraft}
          onSubmit={commit}
          onClose={close}
        />
      )}
    </>
  );
}

const styles = StyleSheet.create({
  value: { flexDirection: "row", alignItems: "center", gap: 8, minHeight: 44, paddingVertical: 6 },
  text: { flexShrink: 1, textAlign: "center" },
  plus: { width: 44, height: 44, alignItems: "center", justifyContent: "center" },
});
