/** The fields of a connection's form. */
import type { TextInputProps } from "react-native";
import { t } from "@/i18n/translate";
import { SettingsGroup, SettingsInputRow } from "@/ui/controls/SettingsGroup";
import { verbatim } from "@/ui/controls/verbatim";
import type { ModelConnectionState } from "./useModelConnection";
import type { useSubscriptionSignIn } from "./useSubscriptionSignIn";

/** What each part of the screen gets. */
export interface ConnectionProps {
  connection: ModelConnectionState;
  signIn: ReturnType<typeof useSubscriptionSignIn>;
  /** Something is being saved, removed or signed in. */
  disabled: boolean;
}

interface SecretProps extends TextInputProps {
  label: string;
}

export const SecretInput = ({ label, ...props }: SecretProps) => (
  <SettingsInputRow
    {...verbatim}
    {...props}
    accessibilityLabel={label}
    secureTextEntry
    importantForAutofill="no"
  />
);

interface LimitProps {
  label: string;
  value: string;
  maxLength: number;
  disabled: boolean;
  onChange: (text: string) => void;
}

export const LimitField = ({ label, value, maxLength, disabled, onChange }: LimitProps) => (
  <SettingsGroup label={label}>
    <SettingsInputRow
      accessibilityLabel={label}
      keyboardType="number-pad"
      maxLength={maxLength}
      editable={!disabled}
      value={value}
      onChangeText={onChange}
    />
  </SettingsGroup>
);

export function MaxTokensField({ connection, disabled }: Omit<ConnectionProps, "signIn">) {
  const { form, edit, clearFeedback } = connection;
  return (
    <LimitField
      label={t("Maximum output tokens")}
      value={form.maxTokens}
      maxLength={6}
      disabled={disabled}
      onChange={(maxTokens) => {
        edit({ maxTokens });
        clearFeedback();
      }}
    />
  );
}
