/** Stands in place of an inbox that could not be loaded, and offers the way out that fits. */
import { ActivityIndicator, StyleSheet, Text } from "react-native";
import type { LoadFailureKind } from "@/client/errors/errorText";
import { t } from "@/i18n/translate";
import { useI18n } from "@/i18n/useI18n";
import { AlertView } from "@/ui/controls/AlertView";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { NativeSymbol, type SymbolProps } from "@/ui/controls/NativeSymbol";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { fontWeight, typeScale } from "@/ui/tokens/tokens";

const ICONS: Record<LoadFailureKind, SymbolProps["android"]> = {
  offline: "cloud-offline-outline",
  session: "person-circle-outline",
  server: "cloud-outline",
  other: "alert-circle-outline",
};

function titleOf(kind: LoadFailureKind): string {
  switch (kind) {
    case "offline":
      return t("Could not reach the server");
    case "session":
      return t("Your session expired");
    case "server":
      return t("The server had a problem");
    case "other":
      return t("Could not load chats");
  }
}

interface ErrorProps {
  kind: LoadFailureKind;
  message: string;
  loading: boolean;
  onRetry: () => void;
  onSignIn: () => void;
}

export function HomeErrorState({ kind, message, loading, onRetry, onSignIn }: ErrorProps) {
  useI18n();
  const { foreground, mutedForeground } = useMobileTokens();
  const title = titleOf(kind);
  const hasDetail = kind === "other" && message !== title;
  return (
    <AlertView style={styles.page}>
      <NativeSymbol android={ICONS[kind]} size={40} color={mutedForeground} />
      <Text style={[typeScale.cardTitle, styles.text, styles.title, { color: foreground }]}>
        {title}
      </Text>
      {hasDetail && (
        <Text style={[typeScale.secondary, styles.text, { color: mutedForeground }]}>
          {message}
        </Text>
      )}
      {loading ? (
        <ActivityIndicator color={mutedForeground} />
      ) : (
        <WayOut kind={kind} onRetry={onRetry} onSignIn={onSignIn} />
      )}
    </AlertView>
  );
}

function WayOut({ kind, onRetry, onSignIn }: Pick<ErrorProps, "kind" | "onRetry" | "onSignIn">) {
  if (kind === "server") return null;
  return kind === "session" ? (
    <NativeActionButton label={t("Sign in")} fill={false} style={styles.way} onPress={onSignIn} />
  ) : (
    <NativeActionButton
      label={t("Try again")}
      prominence="secondary"
      size="compact"
      style={styles.way}
      onPress={onRetry}
    />
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, alignItems: "center", justifyContent: "center", padding: 32, gap: 12 },
  title: { fontWeight: fontWeight.semibold },
  text: { textAlign: "center" },
  way: { alignSelf: "center" },
});
