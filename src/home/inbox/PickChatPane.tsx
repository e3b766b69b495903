/** Stands beside the inbox as long as no chat is open there. */
import { StyleSheet, Text, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useI18n } from "@/i18n/useI18n";
import { native, useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";

export function PickChatPane() {
  const { t } = useI18n();
  useMobileTokens();
  const { top, bottom, left, right } = useSafeAreaInsets();
  const place = {
    paddingTop: top,
    paddingBottom: bottom,
    paddingLeft: left,
    paddingRight: right,
    backgroundColor: native.page,
  };
  return (
    <View style={[styles.pane, place]}>
      <Text style={[styles.text, { color: native.secondaryLabel }]}>{t("Pick a chat")}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  pane: { flex: 1, alignItems: "center", justifyContent: "center" },
  text: { ...typeScale.secondary, textAlign: "center" },
});
