/** What stands below the title: where a mail has gone, or why somebody has to sign in again. */
import { Text } from "react-native";
import { useStore } from "@/client/screen/useStore";
import { useI18n } from "@/i18n/useI18n";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";
import { isSignedOutByServer } from "./signInRoute";
import type { SignInState } from "./useSignIn";

export function HeadNote({ state }: { state: SignInState }) {
  const { t } = useI18n();
  const { mutedForeground } = useMobileTokens();
  const isSignedOut = useStore(isSignedOutByServer);
  const email = state.typed.email.trim();
  const sent = state.isSentAgain
    ? t("Sent again to {email}", { email })
    : t("Sent to {email}", { email });
  const reason = t("This device was signed out elsewhere, or its session has expired.");
  if (!state.mailed && !isSignedOut) return null;
  return (
    <Text
      accessibilityLiveRegion="polite"
      style={[typeScale.secondary, { color: mutedForeground, textAlign: "center" }]}
    >
      {state.mailed ? sent : reason}
    </Text>
  );
}
