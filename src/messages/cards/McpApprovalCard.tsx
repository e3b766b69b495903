/** Lets a bot use the tools of a server. */
import { type RefObject, useRef, useState } from "react";
import { StyleSheet, Text, View } from "react-native";
import { errorText } from "@/client/errors/errorText";
import { rpc } from "@/client/rpc/rpc";
import { t } from "@/i18n/translate";
import { useI18n } from "@/i18n/useI18n";
import { dialogs } from "@/platform/dialogs";
import { parseWebUrl } from "@/shared/links/parseUrl";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { GentleHeight } from "@/ui/layout/GentleHeight";
import { native, useMobileTokens } from "@/ui/theme/useTheme";
import { fontWeight, typeScale } from "@/ui/tokens/tokens";
import type { BlockOf } from "../bubble/bubbleRules";
import type { MessageAccessibility } from "../row/messageActions";
import { useThreadReadOnly } from "../row/threadReadOnly";
import { useOneAnswer } from "./oneAnswer";
import { ReadInFull, type WordsInFull } from "./ReadInFull";
import { useSteadyButtons } from "./steadyButtons";
import { WithSite } from "./WithSite";

export interface McpApprovalCardProps {
  botId: string;
  threadId: string;
  block: BlockOf<"mcp_approval">;
  accessibility: MessageAccessibility;
}

type Decision = "approve" | "dismiss";

export function McpApprovalCard(props: McpApprovalCardProps) {
  const { name, endpoint, transport } = props.block;
  useI18n();
  const { card, foreground, mutedForeground } = useMobileTokens();
  const title = t("Connect MCP server {name}", { name });
  const url = parseWebUrl(endpoint ?? "");
  const server = url ? `${url.protocol}//${url.host}` : (endpoint ?? `stdio (${transport})`);
  const words = useRef<WordsInFull>(null);
  return (
    <View accessibilityLabel={title} style={[styles.card, { backgroundColor: card }]}>
      <View style={styles.top}>
        <View aria-hidden style={[styles.badge, { backgroundColor: native.inset }]}>
          <Text style={[typeScale.cardTitle, { color: foreground }]}>M</Text>
        </View>
        <View style={styles.texts}>
          <ReadInFull ref={words}>
            <Text
              {...props.accessibility}
              style={[typeScale.secondary, styles.title, { color: foreground }]}
            >
              {title}
            </Text>
            {/* Two servers of one host differ only in what stands behind the host. */}
            <Text style={[typeScale.caption, { color: mutedForeground }]}>
              <WithSite address={url?.href}>{server}</WithSite>
              {url && url.pathname + url.search}
            </Text>
          </ReadInFull>
        </View>
      </View>
      <GentleHeight style={styles.status}>
        <Status {...props} words={words} />
      </GentleHeight>
    </View>
  );
}

type StatusProps = McpApprovalCardProps & { words: RefObject<WordsInFull | null> };

function Status({ words, ...props }: StatusProps) {
  const { needsOAuth } = props.block;
  const { mutedForeground, success } = useMobileTokens();
  const readOnly = useThreadReadOnly();
  const { status, deciding, run, decide } = useDecision(props);
  const isOpen = status === "pending" && !needsOAuth && !readOnly;
  const { name, endpoint } = props.block;
  const steady = useSteadyButtons(isOpen ? JSON.stringify([name, endpoint]) : undefined, words);
  const text = [typeScale.caption, { color: mutedForeground }];
  if (status === "connected") {
    return <Text style={[typeScale.caption, { color: success }]}>{t("Connected.")}</Text>;
  }
  if (status === "dismissed") {
    return <Text style={text}>{t("Dismissed. Reconnect anytime from MCP settings.")}</Text>;
  }
  if (readOnly) return null;
  return (
    <>
      <Text style={text}>
        {needsOAuth
          ? t("Finish MCP authorization in the web app.")
          : t("Approve this server to let your agent use its tools.")}
      </Text>
      <View ref={steady.buttons} collapsable={false} style={styles.buttons}>
        {!needsOAuth && (
          <NativeActionButton
            label={t("Approve")}
            prominence="primary"
            busy={deciding === "approve"}
            disabled={deciding !== undefined || !steady.isReady}
            onPress={() => steady.ifReady(() => void run(() => decide("approve")))}
          />
        )}
        <NativeActionButton
          label={t("Not now")}
          prominence="secondary"
          busy={deciding === "dismiss"}
          disabled={deciding !== undefined}
          onPress={() => void run(() => decide("dismiss"))}
        />
      </View>
    </>
  );
}

function useDecision({ botId, threadId, block }: McpApprovalCardProps) {
  const [deciding, setDeciding] = useState<Decision>();
  const [decided, setDecided] = useState<"connected" | "dismissed">();
  const { run } = useOneAnswer();
  // Blocks arrive unchecked, and a new one may come without a status.
  const isSettled = block.status === "connected" || block.status === "dismissed";
  const [wasSettled, setWasSettled] = useState(isSettled);
  // The server may ask again.
  if (wasSettled !== isSettled) {
    setWasSettled(isSettled);
    if (!isSettled) setDecided(undefined);
  }
  const status = isSettled ? block.status : (decided ?? "pending");

  const decide = async (decision: Decision) => {
    if (status !== "pending") return;
    setDeciding(decision);
    const input = { botId, serverId: block.serverId, threadId };
    const isApproval = decision === "approve";
    try {
      await rpc(isApproval ? "mcp/assignments/approve" : "mcp/assignments/dismiss", input);
      setDecided(isApproval ? "connected" : "dismissed");
    } catch (error) {
      const title = isApproval
        ? t("Could not approve this server")
        : t("Could not complete action");
      dialogs.alert(title, errorText(error, t("Please try again.")));
    } finally {
      setDeciding(undefined);
    }
  };
  return { status, deciding, run, decide };
}

const styles = StyleSheet.create({
  card: { maxWidth: 576, borderRadius: 20, padding: 16, gap: 10 },
  top: { flexDirection: "row", alignItems: "center", gap: 12 },
  badge: {
    width: 40,
    height: 40,
    borderRadius: 12,
    alignItems: "center",
    justifyContent: "center",
  },
  texts: { flex: 1 },
  title: { fontWeight: fontWeight.semibold },
  status: { gap: 10 },
  buttons: { flexDirection: "row", flexWrap: "wrap", gap: 8 },
});
