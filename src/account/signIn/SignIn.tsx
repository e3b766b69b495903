/** Where somebody without a session signs in, signs up, or asks for a new password. */
import { router, useLocalSearchParams } from "expo-router";
import { useEffect, useState } from "react";
import {
  ActivityIndicator,
  Keyboard,
  Pressable,
  ScrollView,
  StyleSheet,
  Text,
  useWindowDimensions,
  View,
} from "react-native";
import { KeyboardAvoidingView } from "react-native-keyboard-controller";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { displayApiHost, usesCustomApiBase } from "@/client/server/serverAddress";
import { loadSessionToken } from "@/client/session/sessionToken";
import { useI18n } from "@/i18n/useI18n";
import { announce } from "@/platform/announce";
import { BrandMoment } from "@/ui/brand/BrandMoment";
import { ChapterMoment } from "@/ui/brand/ChapterMoment";
import { useDisplayFont } from "@/ui/brand/displayFont";
import { ErrorText } from "@/ui/controls/ErrorText";
import { hasIncomingShare } from "@/ui/navigation/incomingShare";
import { ReturnTo } from "@/ui/navigation/ReturnTo";
import { useTextScale } from "@/ui/theme/useTextScale";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";
import { ChildEntry } from "./ChildEntry";
import { CodeEntry } from "./CodeEntry";
import { CredentialsForm } from "./CredentialsForm";
import { ExternalButtons } from "./ExternalButtons";
import { HeadNote } from "./HeadNote";
import { ModeSwitch } from "./ModeSwitch";
import { type MailedCode, mailedCodeNote } from "./mailedCode";
import { SignInButton } from "./SignInButton";
import { Terms } from "./Terms";
import { type SignInState, useSignIn } from "./useSignIn";

export function SignIn() {
  const { t } = useI18n();
  const { background } = useMobileTokens();
  const [known, setKnown] = useState<{ token: string; mailedCode: MailedCode | undefined }>();
  useEffect(() => {
    Promise.all([loadSessionToken(), mailedCodeNote.read()]).then(([token, mailedCode]) =>
      setKnown({ token, mailedCode }),
    );
  }, []);
  if (known?.token) return <ReturnTo href={hasIncomingShare() ? "/share" : "/"} />;
  return known === undefined ? (
    <View style={[styles.page, styles.centred, { backgroundColor: background }]}>
      <ActivityIndicator accessibilityLabel={t("Loading…")} />
    </View>
  ) : (
    <SignInPage mailedCode={known.mailedCode} />
  );
}

function SignInPage({ mailedCode }: { mailedCode: MailedCode | undefined }) {
  const { mode, invite } = useLocalSearchParams<{ mode?: string; invite?: string | string[] }>();
  const state = useSignIn({ mode, invite: Array.isArray(invite) ? invite[0] : invite, mailedCode });
  const { bottom } = useSafeAreaInsets();
  const { mascot, paddingTop } = useHeadRoom();
  const isKeyboardShown = useKeyboardShown();
  return (
    <ChapterMoment style={styles.page}>
      <KeyboardAvoidingView behavior="padding" style={styles.page}>
        <ScrollView
          keyboardDismissMode="on-drag"
          keyboardShouldPersistTaps="handled"
          // In a low window, the bar tells that the form goes on.
          persistentScrollbar
          contentContainerStyle={[styles.content, { paddingTop }]}
        >
          <View style={styles.column}>
            <View style={styles.head}>
              {mascot > 0 && <BrandMoment kind="welcome" size={mascot} />}
              <Title state={state} />
              <HeadNote state={state} />
            </View>
            <Contents state={state} />
          </View>
          {!isKeyboardShown && (
            <View style={[styles.end, { paddingBottom: bottom + 8 }]}>
              <ServerFooter server={state.server} />
            </View>
          )}
        </ScrollView>
      </KeyboardAvoidingView>
    </ChapterMoment>
  );
}

const LEAST_PADDING = 16;
const MASCOT = { least: 48, most: 112 };
const HEAD_GAP = 12;

/**
 * Low windows leave the room to the form, whose main button has to be in sight. It depends on the
 * window alone: the mascot stays where it is while the form below it changes.
 */
function useHeadRoom() {
  const { top, bottom } = useSafeAreaInsets();
  const { height } = useWindowDimensions();
  // From the title to the button, where words are long.
  const form = 380 + 196 * useTextScale();
  const spare = height - top - bottom - form - LEAST_PADDING;
  const room = Math.min(MASCOT.most, spare - HEAD_GAP);
  const mascot = room < MASCOT.least ? 0 : room;
  const rest = Math.min((spare - mascot) / 2, height * 0.08);
  return { mascot, paddingTop: top + LEAST_PADDING + Math.max(0, rest) };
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
  const font = useDisplayFont();
  const { mode, mailed } = state;
  const sent = t("Check your email");
  useEffect(() => {
    if (mailed) announce(sent);
  }, [mailed, sent]);
  const titles = {
    in: t("Sign in to Tuvi"),
    up: t("Sign up for Tuvi"),
    forgot: t("Reset your password"),
  };
  return (
    <Text
      accessibilityRole="header"
      // Large already. Larger, a word would break on a small phone.
      maxFontSizeMultiplier={1.1}
      style={[styles.title, { color: foreground }, font]}
    >
      {mailed ? sent : titles[mode]}
    </Text>
  );
}

function Contents({ state }: { state: SignInState }) {
  const { t } = useI18n();
  const { mailed, capabilities, loadFailed, error, enter } = state;
  if (mailed === "verification") return <ModeSwitch to="in" enter={enter} />;
  if (mailed === "reset") {
    return <SignInButton label={t("Back to sign in")} onPress={() => enter("in")} />;
  }
  if (loadFailed) {
    return (
      <View style={styles.ways}>
        <ErrorText align="center">
          {t("Could not connect. Check your internet and try again.")}
        </ErrorText>
        <SignInButton label={t("Retry")} onPress={state.retry} />
      </View>
    );
  }
  if (!capabilities) return <ActivityIndicator accessibilityLabel={t("Loading…")} />;
  if (!capabilities.passwordAuth) {
    return (
      <View style={styles.ways}>
        {state.signup && <Terms />}
        <ExternalButtons state={state} />
        <ChildEntry mode={state.mode} />
        <ErrorText align="center">{error}</ErrorText>
      </View>
    );
  }
  return mailed === "code" ? <CodeEntry state={state} /> : <CredentialsForm state={state} />;
}

function ServerFooter({ server }: { server: string }) {
  const { t } = useI18n();
  const { mutedForeground } = useMobileTokens();
  const host = usesCustomApiBase(server) ? displayApiHost(server) : undefined;
  const text = [typeScale.caption, styles.text, { color: mutedForeground }];
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={host ? t("Custom server {host}", { host }) : t("Use a custom server")}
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
  content: { flexGrow: 1, alignItems: "center", paddingHorizontal: 24 },
  column: { width: "100%", maxWidth: 400, gap: 28 },
  head: { gap: HEAD_GAP },
  end: { marginTop: "auto", paddingTop: 24 },
  title: { fontSize: 36, lineHeight: 40, textAlign: "center" },
  text: { textAlign: "center" },
  ways: { gap: 16 },
  footer: { alignSelf: "center", minHeight: 44, justifyContent: "center", paddingHorizontal: 16 },
});
