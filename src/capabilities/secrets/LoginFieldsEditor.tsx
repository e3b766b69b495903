/** Edits the fields of a website login. Whoever holds the list applies each change to its newest. */
import type { RefObject } from "react";
import { StyleSheet, type TextInput, View } from "react-native";
import { LOGIN_FIELD_LIMIT } from "@/contract/secrets/websiteLogin";
import { useI18n } from "@/i18n/useI18n";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { SettingsGroup, SettingsInputRow, SettingsSwitch } from "@/ui/controls/SettingsGroup";
import { loginFieldTraits } from "./destinations";

export interface LoginFieldDraft {
  id: number;
  label: string;
  value: string;
  hidden: boolean;
}

type Update = (fields: LoginFieldDraft[]) => LoginFieldDraft[];

interface EditorProps {
  fields: readonly LoginFieldDraft[];
  onChange: (update: Update) => void;
  /** Given where the fields are settled: then they can only be filled in. */
  labels?: readonly string[];
  editable: boolean;
  inputs: RefObject<(TextInput | null)[]>;
  onEndEditing: (text: string) => void;
  onSubmit: () => void;
}

export const emptyLoginField = (fields: readonly LoginFieldDraft[]): LoginFieldDraft => ({
  id: Math.max(-1, ...fields.map(({ id }) => id)) + 1,
  label: "",
  value: "",
  hidden: true,
});

export function LoginFieldsEditor(props: EditorProps) {
  const { fields, onChange, labels, editable, inputs } = props;
  const { t } = useI18n();
  const change = (id: number, part: Partial<LoginFieldDraft>) =>
    onChange((list) => list.map((field) => (field.id === id ? { ...field, ...part } : field)));
  const remove = (id: number) => onChange((list) => list.filter((field) => field.id !== id));
  return (
    <View style={styles.groups}>
      {fields.map(({ id, label, value, hidden }, at) => {
        const name = labels?.[at] ?? (label.trim() || t("Value"));
        const isLast = at === fields.length - 1;
        return (
          <SettingsGroup key={id}>
            {!labels && (
              <View style={styles.label}>
                <View style={styles.grow}>
                  <SettingsInputRow
                    accessibilityLabel={t("Label")}
                    placeholder={t("Label")}
                    value={label}
                    editable={editable}
                    autoComplete="off"
                    autoCorrect={false}
                    onChangeText={(text) => change(id, { label: text })}
                  />
                </View>
                {fields.length > 1 && (
                  <NativeActionButton
                    accessibilityLabel={t("Remove")}
                    icon={{ android: "remove-circle-outline" }}
                    prominence="quiet"
                    style={styles.remove}
                    disabled={!editable}
                    onPress={() => remove(id)}
                  />
                )}
              </View>
            )}
            <SettingsInputRow
              ref={(input) => {
                inputs.current[at] = input;
              }}
              accessibilityLabel={name}
              placeholder={name}
              value={value}
              editable={editable}
              secureTextEntry={hidden}
              {...loginFieldTraits(hidden)}
              autoCorrect={false}
              autoCapitalize="none"
              returnKeyType={isLast ? "done" : "next"}
              submitBehavior={isLast ? "blurAndSubmit" : "submit"}
              onChangeText={(text) => change(id, { value: text })}
              onSubmitEditing={() => (isLast ? props.onSubmit() : inputs.current[at + 1]?.focus())}
              onEndEditing={({ nativeEvent }) => props.onEndEditing(nativeEvent.text)}
            />
            <SettingsSwitch
              label={t("Hidden")}
              value={hidden}
              disabled={!editable}
              onChange={(next) => change(id, { hidden: next })}
            />
          </SettingsGroup>
        );
      })}
      {!labels && fields.length < LOGIN_FIELD_LIMIT && (
        <NativeActionButton
          label={t("Add field")}
          icon={{ android: "add" }}
          prominence="plain"
          fill={false}
          disabled={!editable}
          onPress={() => onChange((list) => [...list, emptyLoginField(list)])}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  groups: { gap: 16 },
  label: { flexDirection: "row", alignItems: "center" },
  grow: { flex: 1 },
  remove: { alignSelf: "center", width: 44, minHeight: 44, marginEnd: 3 },
});
