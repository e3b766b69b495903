/** "Edit name", as Android draws such a dialog, or from ordinary views where it can't. */
import { lazy, Suspense } from "react";
import { useI18n } from "@/i18n/useI18n";
import { areComposeViewsAvailable } from "./composeViews";
import { TextFieldDialog } from "./TextFieldDialog";

export const NAME_MAX_LENGTH = 80;

export interface NameDialogProps {
  draft: string;
  error?: string | undefined;
  saving: boolean;
  onChange: (text: string) => void;
  onSave: (text: string) => void;
  onClose: () => void;
}

const NATIVE_VIEWS = [
  "HostView",
  "AlertDialogView",
  "SlotView",
  "TextFieldView",
  "TextButton",
  "TextView",
];

export const isNameDialogAvailable = () => areComposeViewsAvailable(NATIVE_VIEWS);

const ComposeNameDialog = lazy(() => import("./ComposeNameDialog"));

export function NameDialog(props: NameDialogProps) {
  if (!isNameDialogAvailable()) return <FallbackNameDialog {...props} />;
  return (
    <Suspense fallback={null}>
      <ComposeNameDialog {...props} />
    </Suspense>
  );
}

function FallbackNameDialog({ draft, onSave, ...props }: NameDialogProps) {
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
