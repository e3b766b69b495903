/** Takes a website login that a bot has asked for. What is typed leaves the sheet before it is sent. */
import { type ReactNode, useEffect, useRef, useState } from "react";
import type { TextInput } from "react-native";
import { LoginFieldsEditor } from "@/capabilities/secrets/LoginFieldsEditor";
import { SecretSheet } from "@/capabilities/secrets/SecretSheet";
import { useSecretSheetClose } from "@/capabilities/secrets/useSecretSheetClose";
import { useOneAtATime } from "@/client/screen/useOneAtATime";
import { type LoginFieldInput, loginCardFields, loginText } from "@/contract/secrets/websiteLogin";
import { useI18n } from "@/i18n/useI18n";
import { SettingsGroup, SettingsSwitch } from "@/ui/controls/SettingsGroup";

interface SheetProps {
  title: string;
  destination: ReactNode;
  labels: readonly string[] | undefined;
  /** Whether the question still waits. When it no longer does, the sheet closes by itself. */
  pending: boolean;
  close: () => void;
  save: (fields: LoginFieldInput[], store: boolean) => Promise<void>;
}

export function SecretAskSheet({ title, destination, labels, pending, close, save }: SheetProps) {
  const { t } = useI18n();
  const inputs = useRef<(TextInput | null)[]>([]);
  const [fields, setFields] = useState(() =>
    loginCardFields(labels).map((field, id) => ({ id, ...field })),
  );
  const [stores, setStores] = useState(true);
  const { busy, run } = useOneAtATime();
  const [error, setError] = useState<string>();
  const empty = () => setFields((list) => list.map((field) => ({ ...field, value: "" })));
  const closing = useSecretSheetClose(inputs, empty, close);
  const isReady = loginText(fields) !== undefined;

  const { close: closeSheet } = closing;
  const closeWhenSettled = useRef(closeSheet);
  closeWhenSettled.current = closeSheet;
  useEffect(() => {
    if (!pending) closeWhenSettled.current();
  }, [pending]);

  const submit = async () => {
    if (!isReady) return;
    const filled = fields.map(({ label, value, hidden }) => ({ label, value, hidden }));
    empty();
    setError(undefined);
    try {
      await save(filled, stores);
    } catch {
      setError(t("Could not send answer"));
    }
  };
  const isEditable = !busy && !closing.closing;
  /** Whoever is quicker than the sheet types already, and a password must not end up in another field. */
  const begin = () => {
    if (!inputs.current.some((input) => input?.isFocused())) inputs.current[0]?.focus();
  };
  return (
    <SecretSheet
      title={title}
      detail={destination}
      submitLabel={stores ? t("Save") : t("Continue")}
      ready={isReady}
      busy={busy}
      error={error}
      cancelWhileBusy
      onShow={begin}
      onCancel={closeSheet}
      onSubmit={() => void run(submit)}
    >
      <LoginFieldsEditor
        fields={fields}
        onChange={setFields}
        labels={labels ?? [t("Username"), t("Password")]}
        editable={isEditable}
        inputs={inputs}
        onEndEditing={closing.endEditing}
        onSubmit={() => void run(submit)}
      />
      <SettingsGroup>
        <SettingsSwitch
          label={t("Save to Vault")}
          value={stores}
          disabled={!isEditable}
          onChange={setStores}
        />
      </SettingsGroup>
    </SecretSheet>
  );
}
