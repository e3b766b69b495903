/** Where a mail has gone. */
import { Text } from "react-native";
import { useI18n } from "@/i18n/useI18n";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";
import type { SignInState } from "./useSignIn";

export function HeadNote({ state }: { state: SignInState }) {
  const { t } = useI18n();
  const { mutedForeground } = useMobileTokens();
  const email = state.typed.email.trim();
  const sent = state.isSentAgain
    ? t("Sent again to {email}", { email })
    : t("Sent to {email}", { email });
  if (!state.mailed) return null;
  return (
    <Text
      accessibilityLiveRegion="polite"
      style={[typeScale.secondary, { color: mutedForeground, textAlign: "center" }]}
    >
      {sent}
    </Text>
  );
}
