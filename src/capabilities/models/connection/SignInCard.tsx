/** Leads through a sign-in on a provider's page. */
import { Pressable, StyleSheet, Text, View } from "react-native";
import { useI18n } from "@/i18n/useI18n";
import { clipboard } from "@/platform/clipboard";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { SettingsInputRow } from "@/ui/controls/SettingsGroup";
import { useCopied } from "@/ui/controls/useCopied";
import { native, useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";
import type { ModelLogin } from "./modelSignInCalls";
import { openSignInPage, type useSubscriptionSignIn } from "./useSubscriptionSignIn";

type SignIn = ReturnType<typeof useSubscriptionSignIn>;

export function SignInCard({ login, ...signIn }: SignIn & { login: ModelLogin }) {
  const { t } = useI18n();
  const { foreground, link, mutedForeground } = useMobileTokens();
  const minutes = String(Math.ceil(login.expiresInSeconds / 60));
  const isDevice = login.mode === "device-code";
  const text = [typeScale.secondary, { color: mutedForeground }];
  return (
    <View style={[styles.card, { backgroundColor: native.groupedCell }]}>
      <Text style={[typeScale.body, { color: foreground }]}>
        {isDevice
          ? t("A sign-in page opened — enter this code there:")
          : t("Finish signing in in your browser:")}
      </Text>
      <Pressable
        accessibilityRole="link"
        hitSlop={12}
        onPress={() => void openSignInPage(login).catch(() => {})}
      >
        <Text style={[typeScale.secondary, styles.link, { color: link }]}>
          {login.verificationUri}
        </Text>
      </Pressable>
      {isDevice && (
        <Text
          selectable
          accessibilityLabel={spelled(login.userCode)}
          style={[styles.code, { color: foreground }]}
        >
          {login.userCode}
        </Text>
      )}
      {isDevice && <CopyButton text={login.userCode} />}
      {!isDevice && <CodeEntry {...signIn} />}
      <Text style={text}>
        {isDevice
          ? t("Waiting for sign-in — the code expires in about {minutes} minutes.", { minutes })
          : t("Waiting for sign-in — the link expires in about {minutes} minutes.", { minutes })}
      </Text>
      <NativeActionButton fill prominence="secondary" label={t("Cancel")} onPress={signIn.cancel} />
    </View>
  );
}

/** Letter by letter, as it has to be typed. */
const spelled = (code: string) => [...code].join(" ");

function CodeEntry({ code, setCode, submitCode }: Pick<SignIn, "code" | "setCode" | "submitCode">) {
  const { t } = useI18n();
  const { background, mutedForeground } = useMobileTokens();
  return (
    <>
      <Text style={[typeScale.secondary, { color: mutedForeground }]}>
        {t("Then paste the code here.")}
      </Text>
      <View style={[styles.field, { backgroundColor: background }]}>
        <SettingsInputRow
          accessibilityLabel={t("Authorization code")}
          placeholder={t("Authorization code")}
          autoCapitalize="none"
          autoCorrect={false}
          value={code}
          onChangeText={setCode}
          onSubmitEditing={() => void submitCode()}
        />
      </View>
      <NativeActionButton
        fill
        prominence="secondary"
        label={t("Submit")}
        disabled={code.trim() === ""}
        onPress={() => void submitCode()}
      />
    </>
  );
}

const SHOWN_MS = 1_600;

function CopyButton({ text }: { text: string }) {
  const { t } = useI18n();
  const { isCopied, copy } = useCopied(() => clipboard.writeText(text), SHOWN_MS);
  return (
    <NativeActionButton
      fill
      prominence="secondary"
      label={isCopied ? t("Copied") : t("Copy")}
      onPress={copy}
    />
  );
}

const styles = StyleSheet.create({
  card: { borderRadius: 16, padding: 16, gap: 16 },
  field: { borderRadius: 12 },
  link: { textDecorationLine: "underline" },
  code: {
    fontFamily: "monospace",
    fontSize: 28,
    lineHeight: 36,
    letterSpacing: 4,
    textAlign: "center",
  },
});
