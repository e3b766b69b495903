/** What happened between bots or came in from elsewhere: quiet lines in the middle of the chat. */
import { type ReactNode, useState } from "react";
import { Pressable, StyleSheet, Text, View } from "react-native";
import { useI18n } from "@/i18n/useI18n";
import { messagingProviderLabel } from "@/shared/messaging/providers";
import { memberName } from "@/shared/thread/groupMentions";
import { NativeSymbol } from "@/ui/controls/NativeSymbol";
import { useResolvedAppearance } from "@/ui/theme/useTheme";
import { ChatMarkdown } from "../markdown/ChatMarkdown";
import type { LayoutProps } from "./bubbleLayouts";
import { type BlockOf, knownBotColor } from "./bubbleRules";
import { PeerReceiptLine } from "./PeerReceiptLine";

/** In a group, one bot passes the conversation on to another. A press shows what it said. */
export function AgentEventLabel(props: LayoutProps & { handoff: BlockOf<"handoff"> }) {
  const { row, handoff, tokens, actionProps } = props;
  const { t } = useI18n();
  const colorScheme = useResolvedAppearance();
  const [isExpanded, setIsExpanded] = useState(false);
  const from = memberName(row.members, handoff.fromBotId) || t("bot");
  const to = memberName(row.members, handoff.toBotId) || t("bot");
  const label = t("{from} messaged {to}", { from, to });
  return (
    <View style={styles.event}>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={
          isExpanded ? t("Hide {label}", { label }) : t("Show {label}", { label })
        }
        aria-expanded={isExpanded}
        {...actionProps}
        onPress={() => setIsExpanded(!isExpanded)}
        style={({ pressed }) => [styles.handoff, pressed && styles.pressed]}
      >
        <NativeSymbol android="swap-horizontal" size={14} color={tokens.mutedForeground} />
        <Text style={[styles.text, { color: tokens.mutedForeground }]}>{label}</Text>
      </Pressable>
      {isExpanded && handoff.text !== "" && (
        <View style={[styles.said, { backgroundColor: tokens.card }]}>
          <ChatMarkdown palette={tokens} colorScheme={colorScheme}>
            {handoff.text}
          </ChatMarkdown>
        </View>
      )}
    </View>
  );
}

type ReceiptBlock = BlockOf<"bot_message_sent" | "bot_message_received">;

export function PeerReceipt(props: LayoutProps & { receipt: ReceiptBlock }) {
  const { row, receipt, tokens, actionProps } = props;
  const { botId, groupId, peerExchange, actions } = row;
  const { t } = useI18n();
  const isSent = receipt.kind === "bot_message_sent";
  const peerBotId = isSent ? receipt.toBotId : receipt.fromBotId;
  const peerBotName = (isSent ? receipt.toBotName : receipt.fromBotName) || t("Bot");
  const canOpen = !groupId && botId !== undefined && botId !== peerBotId;
  return (
    <PeerReceiptLine
      peerBotId={peerBotId}
      peerBotName={peerExchange?.peerBotName || peerBotName}
      color={knownBotColor(row, peerBotId) ?? tokens.mutedForeground}
      count={peerExchange?.count ?? 1}
      direction={isSent ? "sent" : "received"}
      onPress={canOpen ? () => actions.openPeerChat({ peerBotId, peerBotName }) : undefined}
      actionProps={actionProps}
    />
  );
}

/** A message that came in through a messaging app. */
export function ChannelLine(props: LayoutProps & { relayed: BlockOf<"channel_message"> }) {
  const { relayed, tokens, actionProps } = props;
  const line = (content: ReactNode) => (
    <Text style={[styles.text, { color: tokens.mutedForeground }]}>{content}</Text>
  );
  return (
    <Pressable {...actionProps} style={styles.channel}>
      {line(messagingProviderLabel(relayed.provider, relayed.transport))}
      {line(`${relayed.fromLabel}: ${relayed.text}`)}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  event: { width: "100%", alignItems: "center", gap: 4 },
  handoff: {
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "center",
    gap: 6,
    minHeight: 44,
    maxWidth: "100%",
  },
  pressed: { opacity: 0.6 },
  said: { maxWidth: "100%", borderRadius: 20, paddingHorizontal: 14, paddingVertical: 10 },
  channel: { width: "100%", alignItems: "center", gap: 2 },
  text: { flexShrink: 1, fontSize: 13, lineHeight: 18, textAlign: "center" },
});
