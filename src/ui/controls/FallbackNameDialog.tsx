/*
 * Fits the name dialog onto the general text field dialog, and declares the props and the length
 * limit that the Compose dialog uses too.
 */
import { useI18n } from "@/i18n/useI18n";
import { TextFieldDialog } from "./TextFieldDialog";

export const NAME_MAX_LENGTH = 80;

export interface NameDialogProps {
  draft: string;
  error?: string | undefined;
  saving: boolean;
  /**
   * The caller has to store the text and pass it back as draft, which is the field's value.
   */
  onChange: (text: string) => void;
  onSave: (text: string) => void;
  onClose: () => void;
}

/** "Edit name" from ordinary views. */
export function FallbackNameDialog({ draft, onSave, ...props }: NameDialogProps) {
  const { t } = useI18n();
  return (
    <TextFieldDialog
      {...props}
      title={t("Edit name")}
      label={t("Name")}
      submitLabel={t("Save")}
      value={draft}
      onSubmit={onSave}
      input={{ autoComplete: "name", maxLength: NAME_MAX_LENGTH, selectTextOnFocus: true }}
    />
  );
}
