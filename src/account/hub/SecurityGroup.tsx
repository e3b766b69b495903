/** How the user signs in. */
import { StyleSheet, View } from "react-native";
import { continueWithSso } from "@/client/auth/singleSignOn";
import { useAction } from "@/client/screen/useAction";
import type { OneAtATime } from "@/client/screen/useOneAtATime";
import type { AccountSecurity } from "@/contract/account/signIn";
import { useI18n } from "@/i18n/useI18n";
import { ErrorText } from "@/ui/controls/ErrorText";
import { SettingsGroup, SettingsRow } from "@/ui/controls/SettingsGroup";
import { HubLink } from "./HubLink";

interface Props {
  security: AccountSecurity | undefined;
  turn: OneAtATime;
}

export function SecurityGroup({ security, turn }: Props) {
  const { t } = useI18n();
  const { busy, error, run } = useAction(turn);
  const canLink = security?.sso && !security.ssoLinked;
  // Most accounts have a password, so its row stands there before the answer does.
  const canChangePassword =
    !security || (security.hasPassword && security.passwordChangeEnabled !== false);
  if (!canLink && !canChangePassword) return null;
  return (
    <View style={styles.section}>
      <SettingsGroup>
        {canLink && (
          <SettingsRow
            title={t("Link SSO")}
            chevron="right"
            disabled={busy}
            dimmed={busy}
            onPress={() => void run(() => continueWithSso("link"), t("Could not continue"))}
          />
        )}
        {canChangePassword && <HubLink title={t("Change password")} href="/change-password" />}
      </SettingsGroup>
      <ErrorText>{error}</ErrorText>
    </View>
  );
}

const styles = StyleSheet.create({ section: { gap: 8 } });
