import { router } from "expo-router";
import { useEffect, useRef, useState } from "react";
import { Text } from "react-native";
import { changePassword } from "@/client/auth/account";
import { errorText } from "@/client/errors/errorText";
import { useI18n } from "@/i18n/useI18n";
import { MAX_PASSWORD_LENGTH, PASSWORD_RULES } from "@/shared/account/passwordRules";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { SettingsGroup, SettingsInputRow } from "@/ui/controls/SettingsGroup";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";
import { SettingsPage } from "../SettingsPage";

const EMPTY = { current: "", next: "", again: "" };

/** Gives the account another password, which ends its sessions on other devices. */
export function ChangePassword() {
  const { t } = useI18n();
  const { destructive } = useMobileTokens();
  const [typed, setTyped] = useState(EMPTY);
  const [busy, setBusy] = useState(false);
  const [error, setError] = useState<string>();
  const isShown = useRef(true);
  useEffect(() => {
    isShown.current = true;
    return () => {
      isShown.current = false;
    };
  }, []);

  const { current, next, again } = typed;
  const isFilled = Boolean(current && next && again);
  const save = async () => {
    if (!isFilled || busy) return;
    if (next !== again) return setError(t("Passwords do not match"));
    setBusy(true);
    setError(undefined);
    try {
      await changePassword(current, next);
      if (!isShown.current) return;
      setTyped(EMPTY);
      if (router.canGoBack()) router.back();
      else router.replace("/account");
    } catch (failure) {
      setError(errorText(failure, t("Could not change password")));
    } finally {
      setBusy(false);
    }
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
            onChangeText={(text) => setTyped({ ...typed, [field]: text })}
          />
        ))}
      </SettingsGroup>
      {error && (
        <Text accessibilityRole="alert" style={[typeScale.secondary, { color: destructive }]}>
          {error}
        </Text>
      )}
      <NativeActionButton
        label={t("Change password")}
        prominence="primary"
        disabled={!isFilled}
        busy={busy}
        onPress={() => void save()}
      />
    </SettingsPage>
  );
}
