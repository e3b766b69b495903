/** Leads from signing in to signing up, and back. */
import { StyleSheet, Text, View } from "react-native";
import { useI18n } from "@/i18n/useI18n";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";
import { TextLink } from "./TextLink";
import type { SignInState } from "./useSignIn";

interface ModeSwitchProps {
  to: "in" | "up";
  enter: SignInState["enter"];
}

export function ModeSwitch({ to, enter }: ModeSwitchProps) {
  const { t } = useI18n();
  const { mutedForeground } = useMobileTokens();
  return (
    <View style={styles.row}>
      <Text style={[typeScale.secondary, { color: mutedForeground }]}>
        {to === "up" ? t("Don’t have an account?") : t("Already have an account?")}
      </Text>
      <TextLink
        role="button"
        label={to === "up" ? t("Sign up") : t("Sign in")}
        onPress={() => enter(to)}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", flexWrap: "wrap", alignItems: "center", justifyContent: "center" },
});
