/** Where somebody without a session signs in, signs up, or asks for a new password. */
import { Redirect, router, useLocalSearchParams } from "expo-router";
import { useEffect, useState } from "react";
import {
  AccessibilityInfo,
  ActivityIndicator,
  Keyboard,
  Pressable,
  ScrollView,
  StyleSheet,
  Text,
  View,
} from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { displayApiHost, usesCustomApiBase } from "@/client/server/serverAddress";
import { loadSessionToken } from "@/client/session/sessionToken";
import { useI18n } from "@/i18n/useI18n";
import { BrandMoment } from "@/ui/brand/BrandMoment";
import { ChapterMoment } from "@/ui/brand/ChapterMoment";
import { useDisplayFont } from "@/ui/brand/displayFont";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { hasIncomingShare } from "@/ui/navigation/incomingShare";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { fontWeight, typeScale } from "@/ui/tokens/tokens";
import { CodeEntry, CredentialsForm, ErrorLine, ModeSwitch } from "./forms";
import { type SignInState, useSignIn } from "./useSignIn";

export function SignIn() {
  const { t } = useI18n();
  const { background } = useMobileTokens();
  const [hasSession, setHasSession] = useState<boolean>();
  useEffect(() => {
    loadSessionToken().then((token) => setHasSession(token !== ""));
  }, []);
  if (hasSession) return <Redirect href={hasIncomingShare() ? "/share" : "/"} />;
  return hasSession === undefined ? (
    <View style={[styles.page, styles.centred, { backgroundColor: background }]}>
      <ActivityIndicator accessibilityLabel={t("Loading…")} />
    </View>
  ) : (
    <SignInPage />
  );
}

function SignInPage() {
  const { mode, invite } = useLocalSearchParams<{ mode?: string; invite?: string | string[] }>();
  const state = useSignIn({ mode, invite: Array.isArray(invite) ? invite[0] : invite });
  const { top, bottom } = useSafeAreaInsets();
  const isKeyboardShown = useKeyboardShown();
  return (
    <ChapterMoment style={styles.page}>
      <ScrollView
        keyboardDismissMode="on-drag"
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={[styles.content, { paddingTop: top + 32 }]}
      >
        <View style={styles.column}>
          <BrandMoment kind="welcome" size={112} />
          <Title state={state} />
          <Contents state={state} />
        </View>
      </ScrollView>
      {!isKeyboardShown && (
        <View style={{ paddingBottom: bottom + 12 }}>
          <ServerFooter server={state.server} />
        </View>
      )}
    </ChapterMoment>
  );
}

function useKeyboardShown() {
  const [isShown, setShown] = useState(false);
  useEffect(() => {
    const shown = Keyboard.addListener("keyboardDidShow", () => setShown(true));
    const hidden = Keyboard.addListener("keyboardDidHide", () => setShown(false));
    return () => {
      shown.remove();
      hidden.remove();
    };
  }, []);
  return isShown;
}

function Title({ state }: { state: SignInState }) {
  const { t } = useI18n();
  const { foreground } = useMobileTokens();
  const fontFamily = useDisplayFont();
  const { mode, mailed } = state;
  const sent = t("Check your email");
  useEffect(() => {
    if (mailed) AccessibilityInfo.announceForAccessibility(sent);
  }, [mailed, sent]);
  const titles = {
    in: t("Sign in to Tuvi"),
    up: t("Sign up for Tuvi"),
    forgot: t("Reset your password"),
  };
  const font = fontFamily ? { fontFamily } : { fontWeight: fontWeight.medium };
  return (
    <Text accessibilityRole="header" style={[styles.title, { color: foreground }, font]}>
      {mailed ? sent : titles[mode]}
    </Text>
  );
}

function Contents({ state }: { state: SignInState }) {
  const { t } = useI18n();
  const { destructive } = useMobileTokens();
  const { mailed, capabilities, loadFailed, error } = state;
  if (mailed === "verification") return <ModeSwitch state={state} to="in" />;
  if (mailed === "reset") {
    return <NativeActionButton label={t("Back to sign in")} onPress={() => state.enter("in")} />;
  }
  if (loadFailed) {
    return (
      <View style={styles.failure}>
        <Text
          accessibilityRole="alert"
          style={[typeScale.secondary, styles.text, { color: destructive }]}
        >
          {t("Could not connect. Check your internet and try again.")}
        </Text>
        <NativeActionButton label={t("Retry")} prominence="secondary" onPress={state.retry} />
      </View>
    );
  }
  if (!capabilities) return <ActivityIndicator accessibilityLabel={t("Loading…")} />;
  if (!capabilities.passwordAuth) return <ErrorLine error={error} />;
  return mailed === "code" ? <CodeEntry state={state} /> : <CredentialsForm state={state} />;
}

function ServerFooter({ server }: { server: string }) {
  const { t } = useI18n();
  const { mutedForeground } = useMobileTokens();
  const host = usesCustomApiBase(server) ? displayApiHost(server) : undefined;
  const text = [typeScale.footnote, styles.text, { color: mutedForeground }];
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={host ? t("Custom server {host}", { host }) : t("Use a custom server")}
      hitSlop={8}
      onPress={() => router.push("/server")}
      style={styles.footer}
    >
      <Text style={text}>{host ? t("Custom server") : t("Use a custom server")}</Text>
      {host && <Text style={text}>{host}</Text>}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  centred: { alignItems: "center", justifyContent: "center" },
  content: { flexGrow: 1, alignItems: "center", justifyContent: "center", padding: 24 },
  column: { width: "100%", maxWidth: 420, gap: 24 },
  title: { fontSize: 36, lineHeight: 40, textAlign: "center" },
  text: { textAlign: "center" },
  failure: { gap: 16 },
  footer: { alignSelf: "center", minHeight: 44, justifyContent: "center", paddingHorizontal: 16 },
});
