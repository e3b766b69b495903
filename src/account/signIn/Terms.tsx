/** What somebody accepts who signs up. It stands above every button that does so. */
import { StyleSheet, Text, View } from "react-native";
import { alertFailure } from "@/client/errors/alertFailure";
import { AI_PRIVACY_URL } from "@/contract/account/aiConsentValues";
import { useI18n } from "@/i18n/useI18n";
import { links } from "@/platform/links";
import { TERMS_URL } from "@/shared/account/signupPolicy";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";
import { TextLink } from "./TextLink";

export function Terms() {
  const { t } = useI18n();
  const { mutedForeground } = useMobileTokens();
  const open = (url: string) =>
    links.open(url).catch((error) => alertFailure(t("Could not continue"), error));
  return (
    <View>
      <Text style={[typeScale.caption, styles.centred, { color: mutedForeground }]}>
        {t("By signing up you confirm you are 18 or older and accept:")}
      </Text>
      <View style={styles.pages}>
        <TextLink label={t("Terms of use")} onPress={() => void open(TERMS_URL)} />
        <TextLink label={t("Privacy policy")} onPress={() => void open(AI_PRIVACY_URL)} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  pages: { flexDirection: "row", flexWrap: "wrap", justifyContent: "center", columnGap: 8 },
  centred: { textAlign: "center" },
});
