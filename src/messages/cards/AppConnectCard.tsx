/** Connects an app that a bot asks for. The user allows it in the browser. */
import { useEffect, useRef, useState } from "react";
import { StyleSheet, Text, View } from "react-native";
import { ConnectorIcon } from "@/capabilities/integrations/ConnectorIcon";
import { errorText } from "@/client/errors/errorText";
import { openWebPage } from "@/client/openWebPage";
import { rpc } from "@/client/rpc/rpc";
import { t } from "@/i18n/translate";
import { useI18n } from "@/i18n/useI18n";
import { appState } from "@/platform/appState";
import { appConnectedInput } from "@/shared/apps/appConnectBlocks";
import { waitForConnection } from "@/shared/apps/connectFlow";
import { ErrorText } from "@/ui/controls/ErrorText";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { useTextScale } from "@/ui/theme/useTextScale";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";
import type { BlockOf } from "../bubble/bubbleRules";
import type { MessageAccessibility } from "../row/messageActions";
import { useThreadReadOnly } from "../row/threadReadOnly";
import { useOneAnswer } from "./oneAnswer";

/** Two minutes in the browser. */
const ATTEMPTS = 60;

export interface AppConnectCardProps {
  botId: string;
  threadId: string;
  messageId: string;
  block: BlockOf<"app_connect">;
  accessibility: MessageAccessibility;
}

export function AppConnectCard(props: AppConnectCardProps) {
  const { name, logo, description } = props.block;
  useI18n();
  const { card, foreground, mutedForeground, success } = useMobileTokens();
  const readOnly = useThreadReadOnly();
  const { isConnected, busy, error, authorize } = useAuthorization(props);
  return (
    <View
      accessibilityLabel={t("{name} connection", { name })}
      style={[styles.card, { backgroundColor: card }]}
    >
      <View style={styles.row}>
        <ConnectorIcon name={name} logo={logo} size={40} />
        <View style={[styles.texts, { flexBasis: 100 * useTextScale() }]}>
          <Text {...props.accessibility} style={[typeScale.cardTitle, { color: foreground }]}>
            {name}
          </Text>
          <Text numberOfLines={1} style={[typeScale.secondary, { color: mutedForeground }]}>
            {description}
          </Text>
        </View>
        {isConnected ? (
          <Text style={[typeScale.secondary, { color: success }]}>{t("Connected")}</Text>
        ) : (
          !readOnly && (
            <NativeActionButton
              label={busy ? t("Waiting…") : t("Authorize")}
              accessibilityLabel={t("Authorize {name}", { name })}
              prominence="primary"
              size="compact"
              busy={busy}
              style={styles.button}
              onPress={() => void authorize()}
            />
          )
        )}
      </View>
      <ErrorText flush>{isConnected ? undefined : error}</ErrorText>
    </View>
  );
}

function useAuthorization({ botId, threadId, messageId, block }: AppConnectCardProps) {
  const { connectorId, provider, name: displayName } = block;
  const attempt = useRef<AbortController>(undefined);
  const [connected, setConnected] = useState(block.status === "connected");
  const [busy, setBusy] = useState(false);
  const [error, setError] = useState<string>();
  const { isMeant } = useOneAnswer();
  useEffect(() => () => attempt.current?.abort(), []);

  const connect = async (signal: AbortSignal) => {
    const input = { ...(connectorId && { connectorId }), provider, displayName };
    const { connectionId, authorizationUrl } = await rpc("connections/begin", input, { signal });
    if (signal.aborted) return;
    if (authorizationUrl) {
      await openWebPage(authorizationUrl);
      onReturn(signal, () => setBusy(false));
    }
    const { status } = await waitForConnection(
      connectionId,
      (connection) => rpc("connections/complete", connection, { signal }),
      { signal, attempts: ATTEMPTS },
    );
    if (status === "pending") setError(t("Authorization timed out. Please try again."));
    if (status !== "connected") return;
    await rpc("onboarding/appConnected", appConnectedInput(botId, threadId, block, messageId));
    if (!signal.aborted) setConnected(true);
  };
  const authorize = async () => {
    if (!isMeant()) return;
    attempt.current?.abort();
    const own = new AbortController();
    attempt.current = own;
    setBusy(true);
    setError(undefined);
    try {
      await connect(own.signal);
    } catch (failure) {
      if (!own.signal.aborted) {
        setError(errorText(failure, t("Could not authorize this app")));
      }
    } finally {
      if (attempt.current === own) setBusy(false);
    }
  };
  return { isConnected: connected || block.status === "connected", busy, error, authorize };
}

/** Whoever closed the page without allowing anything can press again at once. */
function onReturn(signal: AbortSignal, tell: () => void) {
  const stop = appState.subscribe((activity) => {
    if (activity !== "active" || signal.aborted) return;
    stop();
    tell();
  });
  signal.addEventListener("abort", stop);
}

const styles = StyleSheet.create({
  card: { width: "100%", borderRadius: 20, padding: 14, gap: 8 },
  // The button goes below the name where large text leaves no room beside it.
  row: {
    flexDirection: "row",
    flexWrap: "wrap",
    alignItems: "center",
    justifyContent: "flex-end",
    gap: 12,
  },
  texts: { flexGrow: 1, flexShrink: 1 },
  button: { alignSelf: "center" },
});
