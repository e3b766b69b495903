/** What stands below the title: where a mail has gone, or why somebody has to sign in again. */
import { Text } from "react-native";
import { sessionEnd } from "@/client/auth/unconfirmedChange";
import { useStore } from "@/client/screen/useStore";
import { useI18n } from "@/i18n/useI18n";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";
import type { SignInState } from "./useSignIn";

export function HeadNote({ state }: { state: SignInState }) {
  const { t } = useI18n();
  const { mutedForeground } = useMobileTokens();
  const reason = useStore(sessionEnd);
  const reasons = {
    elsewhere: t("This device was signed out elsewhere, or its session has expired."),
    password: t("Your new password may count already. Try it first."),
    deletion: t("Your account was deleted."),
  };
  const email = state.typed.email.trim();
  const sent = state.isSentAgain
    ? t("Sent again to {email}", { email })
    : t("Sent to {email}", { email });
  const note = state.mailed ? sent : reason && reasons[reason];
  if (!note) return null;
  return (
    <Text
      accessibilityLiveRegion="polite"
      style={[typeScale.secondary, { color: mutedForeground, textAlign: "center" }]}
    >
      {note}
    </Text>
  );
}
