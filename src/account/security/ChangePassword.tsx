import { router } from "expo-router";
import { useState } from "react";
import { changePassword } from "@/client/auth/changePassword";
import { errorText } from "@/client/errors/errorText";
import { useIsOpen } from "@/client/screen/useIsOpen";
import { useOneAtATime } from "@/client/screen/useOneAtATime";
import { useI18n } from "@/i18n/useI18n";
import { MAX_PASSWORD_LENGTH, PASSWORD_RULES } from "@/shared/account/passwordRules";
import { ErrorText } from "@/ui/controls/ErrorText";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { SettingsGroup, SettingsInputRow } from "@/ui/controls/SettingsGroup";
import { SettingsPage } from "@/ui/layout/SettingsPage";

const EMPTY = { current: "", next: "", again: "" };

/** Gives the account another password, which ends its sessions on other devices. */
export function ChangePassword() {
  const { t } = useI18n();
  const [typed, setTyped] = useState(EMPTY);
  const { busy, run } = useOneAtATime();
  const [error, setError] = useState<string>();
  const isOpen = useIsOpen();

  const { current, next, again } = typed;
  const change = async () => {
    setError(undefined);
    try {
      await changePassword(current, next);
    } catch (failure) {
      return setError(errorText(failure, t("Could not change password")));
    }
    if (!isOpen()) return;
    setTyped(EMPTY);
    if (router.canGoBack()) router.back();
    else router.replace("/account");
  };
  const save = () => {
    if (next === again) void run(change);
    else setError(t("Passwords do not match"));
  };
  const fields = [
    ["current", t("Current password"), "current-password"],
    ["next", t("New password"), "new-password"],
    ["again", t("Confirm password"), "new-password"],
  ] as const;
  return (
    <SettingsPage>
      <SettingsGroup>
        {fields.map(([field, label, autoComplete]) => (
          <SettingsInputRow
            key={field}
            secureTextEntry
            accessibilityLabel={label}
            placeholder={label}
            maxLength={MAX_PASSWORD_LENGTH}
            autoCapitalize="none"
            autoCorrect={false}
            autoComplete={autoComplete}
            {...(field !== "current" && { passwordRules: PASSWORD_RULES })}
            editable={!busy}
            value={typed[field]}
            // A password manager fills several fields at once.
            onChangeText={(text) => {
              setError(undefined);
              setTyped((before) => ({ ...before, [field]: text }));
            }}
          />
        ))}
      </SettingsGroup>
      <NativeActionButton
        label={t("Change password")}
        prominence="primary"
        disabled={!(current && next && again)}
        busy={busy}
        onPress={save}
      />
      <ErrorText align="center">{error}</ErrorText>
    </SettingsPage>
  );
}
