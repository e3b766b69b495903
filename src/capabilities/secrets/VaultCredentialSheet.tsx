/** Adds a credential to the vault, or gives one a new value. No typed secret outlives the sheet. */
import { useRef, useState } from "react";
import type { TextInput, TextInputProps } from "react-native";
import { useAction } from "@/client/screen/useAction";
import { commandVariableName } from "@/contract/secrets/names";
import { useI18n } from "@/i18n/useI18n";
import { MenuPicker } from "@/ui/controls/MenuPicker";
import { SettingsGroup, SettingsInputRow } from "@/ui/controls/SettingsGroup";
import { verbatim } from "@/ui/controls/verbatim";
import {
  type CredentialDraft,
  type CredentialType,
  credentialDestination,
  credentialDetail,
  credentialNameProblem,
  credentialValue,
  draftDestination,
  draftReady,
  EMPTY_DRAFT,
  isAuthRefused,
  type ReadableCredential,
  type SecretDraft,
  secretReady,
  siteOrigin,
  type VaultDestination,
} from "./credentialDrafts";
import { secretFieldTraits } from "./destinations";
import { LoginFieldsEditor } from "./LoginFieldsEditor";
import { SecretSheet } from "./SecretSheet";
import { useSecretSheetClose } from "./useSecretSheetClose";

interface SheetProps {
  /** Null to add a new one. */
  replacing: ReadableCredential | null;
  onClose: () => void;
  onSave: (destination: VaultDestination, value: string) => Promise<void>;
}

const withoutSecrets = ({ fields }: SecretDraft): SecretDraft => ({
  value: "",
  fields: fields.map((field) => ({ ...field, value: "" })),
});

export function VaultCredentialSheet({ replacing, onClose, onSave }: SheetProps) {
  const { t } = useI18n();
  const [draft, setDraft] = useState(EMPTY_DRAFT);
  const [secret, setSecret] = useState<SecretDraft>(() => ({
    value: "",
    fields: [
      { id: 0, label: t("Username"), value: "", hidden: false },
      { id: 1, label: t("Password"), value: "", hidden: true },
    ],
  }));
  const inputs = useRef<(TextInput | null)[]>([]);
  const { busy, error, run } = useAction();
  const empty = () => setSecret(withoutSecrets);
  const { close, closing, endEditing } = useSecretSheetClose(inputs, empty, onClose);

  const type = replacing?.auth.type ?? draft.type;
  const ready = replacing ? secretReady(type, secret) : draftReady(draft, secret);
  const save = async () => {
    const destination = replacing
      ? credentialDestination(replacing.name, replacing.origin, replacing.auth)
      : draftDestination({ ...draft, origin: siteOrigin(draft.origin) });
    const value = credentialValue(type, secret);
    if (value === undefined) return;
    empty();
    await onSave(destination, value);
    close();
  };
  const submit = () => {
    if (ready) void run(save, t("Could not save the credential"));
  };
  const editable = !busy && !closing;
  return (
    <SecretSheet
      title={replacing?.name ?? t("Add credential")}
      detail={replacing ? credentialDetail(replacing) : undefined}
      submitLabel={t("Save")}
      ready={ready}
      busy={busy}
      error={error}
      onCancel={close}
      onSubmit={submit}
    >
      {!replacing && <DestinationFields draft={draft} onChange={setDraft} editable={editable} />}
      {type === "login" ? (
        <LoginFieldsEditor
          fields={secret.fields}
          onChange={(update) =>
            setSecret((held) => ({ ...held, fields: update([...held.fields]) }))
          }
          editable={editable}
          inputs={inputs}
          onEndEditing={endEditing}
          onSubmit={submit}
        />
      ) : (
        <SettingsGroup>
          <SettingsInputRow
            {...verbatim}
            {...secretFieldTraits(undefined, { name: "", origin: "", auth: { type: "bearer" } })}
            ref={(input) => {
              inputs.current = [input];
            }}
            secureTextEntry
            accessibilityLabel={t("Value")}
            placeholder={t("Value")}
            returnKeyType="done"
            value={secret.value}
            editable={editable}
            onChangeText={(value) => setSecret((held) => ({ ...held, value }))}
            onSubmitEditing={submit}
            onEndEditing={({ nativeEvent }) => endEditing(nativeEvent.text)}
          />
        </SettingsGroup>
      )}
    </SecretSheet>
  );
}

interface DestinationProps {
  draft: CredentialDraft;
  onChange: (update: (draft: CredentialDraft) => CredentialDraft) => void;
  editable: boolean;
}

function DestinationFields({ draft, onChange, editable }: DestinationProps) {
  const { t } = useI18n();
  const { name, type, origin, headerName, basicUsername } = draft;
  const change = (part: Partial<CredentialDraft>) => onChange((held) => ({ ...held, ...part }));
  const variable = `$${commandVariableName(name.trim())}`;
  const problem = {
    reserved: t("{variable} is reserved. Choose another name.", { variable }),
    invalid: t("Use lowercase letters, numbers, - and _, starting with a letter."),
  };
  const issue = credentialNameProblem(draft);
  const refused = {
    header: t("This header can’t carry a credential. Use a name such as X-API-Key."),
    basic: t("A username can’t contain a colon."),
  };
  const field = (label: string, more: TextInputProps) => (
    <SettingsInputRow
      {...verbatim}
      accessibilityLabel={label}
      placeholder={label}
      editable={editable}
      {...more}
    />
  );
  const types: Record<CredentialType, string> = {
    bearer: t("Bearer token"),
    header: t("Custom header"),
    basic: t("Basic auth"),
    login: t("Website login"),
    command: t("Command variable"),
  };
  return (
    <>
      <SettingsGroup footer={issue && problem[issue]}>
        {field(t("Name"), {
          // Keyboards of other kinds write a word twice whose letters change while it is typed.
          keyboardType: "visible-password",
          value: name,
          onChangeText: (text) => change({ name: text.toLowerCase() }),
        })}
      </SettingsGroup>
      <SettingsGroup
        footer={isAuthRefused(draft) ? refused[type as keyof typeof refused] : undefined}
      >
        <MenuPicker
          label={t("Type")}
          choices={Object.entries(types).map(([key, label]) => ({ key, label }))}
          value={type}
          onChange={(key) => {
            if (editable) change({ type: key as CredentialType });
          }}
        />
        {type !== "command" &&
          field(t("Site"), {
            placeholder: "https://example.com",
            keyboardType: "url",
            value: origin,
            onChangeText: (text) => change({ origin: text }),
          })}
        {type === "header" &&
          field(t("Header name"), {
            value: headerName,
            onChangeText: (text) => change({ headerName: text }),
          })}
        {type === "basic" &&
          field(t("Username"), {
            value: basicUsername,
            onChangeText: (text) => change({ basicUsername: text }),
          })}
      </SettingsGroup>
    </>
  );
}
