/** What somebody wrote and nobody can get any more. It can be copied, to be used elsewhere. */
import { ScrollView, StyleSheet, Text, View } from "react-native";
import { useI18n } from "@/i18n/useI18n";
import { clipboard } from "@/platform/clipboard";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { useCopied } from "@/ui/controls/useCopied";
import { native, useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";

export function KeptText({ text }: { text: string }) {
  const { t } = useI18n();
  const { foreground, mutedForeground } = useMobileTokens();
  const { isCopied, copy } = useCopied(() => clipboard.writeText(text));
  return (
    <View style={styles.kept}>
      <Text style={[typeScale.caption, { color: mutedForeground }]}>{t("Not sent")}</Text>
      <ScrollView
        nestedScrollEnabled
        keyboardShouldPersistTaps="handled"
        style={[styles.box, { backgroundColor: native.inset }]}
        contentContainerStyle={styles.text}
      >
        <Text selectable style={[typeScale.body, { color: foreground }]}>
          {text}
        </Text>
      </ScrollView>
      <NativeActionButton
        label={isCopied ? t("Copied") : t("Copy")}
        prominence="secondary"
        fill={false}
        style={styles.copy}
        onPress={copy}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  kept: { gap: 8 },
  box: { flexGrow: 0, maxHeight: 160, borderRadius: 14 },
  text: { paddingHorizontal: 14, paddingVertical: 10 },
  copy: { alignSelf: "flex-start" },
});
