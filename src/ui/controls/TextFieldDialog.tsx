/** Asks for one line of text. The caller holds the text, checks it, saves it and closes the dialog. */
import {
  Modal,
  Pressable,
  ScrollView,
  StyleSheet,
  Text,
  TextInput,
  type TextInputProps,
  View,
} from "react-native";
import { KeyboardAvoidingView } from "react-native-keyboard-controller";
import { useI18n } from "@/i18n/useI18n";
import { mobileTokens } from "../theme/appearanceStore";
import { useThemedStyles } from "../theme/useTheme";

interface DialogProps {
  title: string;
  label: string;
  submitLabel: string;
  value: string;
  error?: string | undefined;
  /** Nothing can be changed while the caller saves. */
  saving: boolean;
  input?: TextInputProps;
  extraAction?: { label: string; onPress: () => void } | undefined;
  onChange: (text: string) => void;
  onSubmit: (text: string) => void;
  onClose: () => void;
}

export function TextFieldDialog(props: DialogProps) {
  const { title, label, submitLabel, value, error, saving, input, extraAction, onClose } = props;
  const { t } = useI18n();
  const styles = useThemedStyles(createStyles);
  const canSubmit = !saving && value.trim() !== "";
  const submit = () => {
    if (canSubmit) props.onSubmit(value);
  };
  return (
    <Modal transparent animationType="fade" onRequestClose={onClose}>
      <KeyboardAvoidingView behavior="padding" style={styles.overlay}>
        <Pressable
          accessible={false}
          tabIndex={-1}
          onPress={onClose}
          style={StyleSheet.absoluteFill}
        />
        <ScrollView
          keyboardShouldPersistTaps="handled"
          role="dialog"
          aria-modal
          aria-label={title}
          style={styles.box}
          contentContainerStyle={styles.contents}
        >
          <Text accessibilityRole="header" style={styles.title}>
            {title}
          </Text>
          <View style={[styles.field, error ? styles.faulty : null]}>
            <Text style={styles.label}>{label}</Text>
            <TextInput
              accessibilityLabel={label}
              autoFocus
              editable={!saving}
              returnKeyType="done"
              {...input}
              value={value}
              onChangeText={props.onChange}
              onSubmitEditing={submit}
              style={styles.input}
            />
          </View>
          {error ? (
            <Text
              accessibilityRole="alert"
              accessibilityLiveRegion="assertive"
              style={styles.error}
            >
              {error}
            </Text>
          ) : null}
          <View style={styles.buttons}>
            <DialogButton label={t("Cancel")} disabled={saving} onPress={onClose} />
            {extraAction && <DialogButton {...extraAction} disabled={saving} />}
            <DialogButton label={submitLabel} disabled={!canSubmit} onPress={submit} />
          </View>
        </ScrollView>
      </KeyboardAvoidingView>
    </Modal>
  );
}

interface ButtonProps {
  label: string;
  disabled: boolean;
  onPress: () => void;
}

function DialogButton({ label, disabled, onPress }: ButtonProps) {
  const styles = useThemedStyles(createStyles);
  return (
    <Pressable
      accessibilityRole="button"
      disabled={disabled}
      onPress={onPress}
      style={styles.button}
    >
      <Text style={[styles.buttonText, disabled && styles.disabled]}>{label}</Text>
    </Pressable>
  );
}

const createStyles = () => {
  const { overlay, card, foreground, mutedForeground, destructive, primary } = mobileTokens();
  return StyleSheet.create({
    overlay: {
      flex: 1,
      alignItems: "center",
      justifyContent: "center",
      paddingHorizontal: 24,
      backgroundColor: overlay,
    },
    // As high as what it holds. Above a keyboard, large text may have to be scrolled.
    box: {
      flexGrow: 0,
      width: "100%",
      maxWidth: 560,
      marginVertical: 24,
      borderRadius: 28,
      backgroundColor: card,
    },
    contents: { padding: 24, gap: 16 },
    title: { color: foreground, fontSize: 24, lineHeight: 32 },
    field: {
      borderWidth: 1,
      borderColor: mutedForeground,
      borderRadius: 4,
      paddingHorizontal: 16,
      paddingTop: 8,
    },
    faulty: { borderColor: destructive },
    label: { color: mutedForeground, fontSize: 12 },
    input: { minHeight: 40, color: foreground, fontSize: 16, paddingVertical: 8 },
    error: { color: destructive, fontSize: 12 },
    buttons: { flexDirection: "row", flexWrap: "wrap", justifyContent: "flex-end", gap: 8 },
    button: {
      minHeight: 48,
      paddingHorizontal: 12,
      alignItems: "center",
      justifyContent: "center",
    },
    buttonText: { color: primary, fontSize: 14, fontWeight: "600" },
    disabled: { opacity: 0.38 },
  });
};
