/** Shows a secret until its owner closes the page or leaves the app. No picture of the app holds it. */
import { useNavigation } from "expo-router";
import { useEffect, useLayoutEffect } from "react";
import { StyleSheet, Text, View } from "react-native";
import { useLeavingApp } from "@/client/screen/useLeavingApp";
import { useStore } from "@/client/screen/useStore";
import { useI18n } from "@/i18n/useI18n";
import { secrets } from "@/platform/secrets";
import { CopyButton } from "@/ui/controls/CopyButton";
import { SettingsGroup } from "@/ui/controls/SettingsGroup";
import { SettingsPage } from "@/ui/layout/SettingsPage";
import { goBack } from "@/ui/navigation/goBack";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";
import { revealedSecret } from "./revealedSecret";

export function Secret() {
  const { t } = useI18n();
  const revealed = useStore(revealedSecret);
  const { name, secret } = revealed ?? {};
  const navigation = useNavigation();
  useLayoutEffect(() => navigation.setOptions({ title: name ?? "" }), [navigation, name]);
  useEffect(() => {
    secrets.setOnScreen(true);
    return () => {
      revealedSecret.set(undefined);
      secrets.setOnScreen(false);
    };
  }, []);
  // The page empties first: while a screen goes, Android still draws what it held.
  useLeavingApp(() => revealedSecret.set(undefined));
  useEffect(() => {
    if (!revealed) goBack();
  }, [revealed]);
  if (!secret) return null;
  const fields = "fields" in secret ? secret.fields : [{ label: t("Value"), value: secret.value }];
  return (
    <SettingsPage>
      <SettingsGroup>
        {fields.map(({ label, value }, at) => (
          <Field key={at} label={label} value={value} />
        ))}
      </SettingsGroup>
    </SettingsPage>
  );
}

function Field({ label, value }: { label: string; value: string }) {
  const { t } = useI18n();
  const { foreground, mutedForeground } = useMobileTokens();
  return (
    <View style={styles.field}>
      <View style={styles.texts}>
        <Text style={[typeScale.caption, { color: mutedForeground }]}>{label}</Text>
        <Text style={[typeScale.body, styles.value, { color: foreground }]}>{value}</Text>
      </View>
      <CopyButton label={t("Copy {label}", { label })} copy={() => secrets.copy(value)} />
    </View>
  );
}

const styles = StyleSheet.create({
  field: {
    minHeight: 64,
    paddingVertical: 10,
    paddingStart: 16,
    paddingEnd: 6,
    flexDirection: "row",
    alignItems: "center",
    gap: 8,
  },
  texts: { flex: 1, gap: 2 },
  value: { fontFamily: "monospace" },
});
