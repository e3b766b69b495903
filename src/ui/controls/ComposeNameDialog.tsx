/** "Edit name" as Android draws a dialog with a text field. */
import {
  AlertDialog,
  Host,
  OutlinedTextField,
  Text,
  TextButton,
  useNativeState,
} from "@expo/ui/jetpack-compose";
import { StyleSheet } from "react-native";
import { useI18n } from "@/i18n/useI18n";
import { useMobileTokens, useResolvedAppearance } from "../theme/useTheme";
import { NAME_MAX_LENGTH, type NameDialogProps } from "./FallbackNameDialog";

/**
 * The text lives in two places at once. The field edits the native state, and each edit also goes
 * through onChange to the caller, whose draft comes back and decides whether Save is enabled.
 * There is no flag for visibility: the dialog is open for as long as this component is rendered,
 * so onClose has to make the caller stop rendering it.
 */
export default function ComposeNameDialog(props: NameDialogProps) {
  const { draft, error, saving, onChange, onSave, onClose } = props;
  const { t } = useI18n();
  // The selection colour below is foreground with 33 appended. That reads as an opacity only while
  // the token is a hex colour of six digits.
  const { card, foreground, mutedForeground, destructive, primary } = useMobileTokens();
  // Starts from the draft. Save reads this state rather than the draft, so it gets what the field
  // holds at that moment.
  const text = useNativeState(draft);
  // The whole name is selected when the dialog opens, so that typing replaces it.
  const selection = useNativeState({ start: 0, end: draft.length });
  const buttons = { contentColor: foreground, disabledContentColor: mutedForeground };
  // Both the Save button and the keyboard's done key end here. The key knows nothing of the
  // button's enabled state, so the same conditions are checked again. A name of spaces is dropped,
  // while " Ann " reaches onSave with its spaces, since trim only serves the test.
  const save = (name: string) => {
    if (!saving && name.trim()) onSave(name);
  };
  return (
    <Host
      style={styles.host}
      useViewportSizeMeasurement
      colorScheme={useResolvedAppearance()}
      seedColor={primary}
    >
      <AlertDialog
        colors={{ containerColor: card, titleContentColor: foreground }}
        onDismissRequest={onClose}
      >
        <AlertDialog.Title>
          <Text style={{ typography: "headlineSmall" }}>{t("Edit name")}</Text>
        </AlertDialog.Title>
        <AlertDialog.Text>
          <OutlinedTextField
            value={text}
            selection={selection}
            autoFocus
            singleLine
            maxLength={NAME_MAX_LENGTH}
            enabled={!saving}
            isError={Boolean(error)}
            onValueChange={onChange}
            keyboardOptions={{ capitalization: "words", imeAction: "done" }}
            keyboardActions={{ onDone: save }}
            textSelectionColors={{ handleColor: foreground, backgroundColor: `${foreground}33` }}
            colors={{
              focusedTextColor: foreground,
              unfocusedTextColor: foreground,
              errorTextColor: foreground,
              cursorColor: foreground,
              errorCursorColor: destructive,
              focusedIndicatorColor: foreground,
              unfocusedIndicatorColor: mutedForeground,
              errorIndicatorColor: destructive,
              focusedLabelColor: foreground,
              unfocusedLabelColor: mutedForeground,
              errorLabelColor: destructive,
              errorSupportingTextColor: destructive,
            }}
          >
            <OutlinedTextField.Label>
              <Text>{t("Name")}</Text>
            </OutlinedTextField.Label>
            {error ? (
              <OutlinedTextField.SupportingText>
                <Text>{error}</Text>
              </OutlinedTextField.SupportingText>
            ) : null}
          </OutlinedTextField>
        </AlertDialog.Text>
        <AlertDialog.ConfirmButton>
          <TextButton
            colors={buttons}
            enabled={!saving && draft.trim() !== ""}
            onClick={() => save(text.get())}
          >
            <Text>{t("Save")}</Text>
          </TextButton>
        </AlertDialog.ConfirmButton>
        <AlertDialog.DismissButton>
          <TextButton colors={buttons} enabled={!saving} onClick={onClose}>
            <Text>{t("Cancel")}</Text>
          </TextButton>
        </AlertDialog.DismissButton>
      </AlertDialog>
    </Host>
  );
}

/**
 * A Compose dialog opens in a window of its own, so its host takes no room among the views around
 * it.
 */
const styles = StyleSheet.create({ host: { position: "absolute", width: 0, height: 0 } });
