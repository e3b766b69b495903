/** What a bot has started outside of the chat: a helper, a new bot, an agent on another service. */
import { Pressable, StyleSheet, Text, View } from "react-native";
import { openWebPage } from "@/client/openWebPage";
import { t } from "@/i18n/translate";
import { useI18n } from "@/i18n/useI18n";
import { cloudAgentHttpsUrl } from "@/shared/live/agentCards";
import { androidRipple } from "@/ui/theme/useTheme";
import { type Tokens, typeScale } from "@/ui/tokens/tokens";
import { type BlockOf, knownBotColor, type SpecialBlock } from "../bubble/bubbleRules";
import { BotMention } from "../bubble/caption";
import type { MessageActionProps } from "../row/messageActions";
import { wideCardWidth } from "../transcript/presentation";
import type { MessageRowProps } from "../types";
import { HelperMessageCard } from "./HelperMessageCard";

export interface SpecialMessageCardProps {
  block: SpecialBlock;
  row: Pick<MessageRowProps, "actions" | "bots" | "members" | "columnWidth">;
  tokens: Tokens;
  actionProps: MessageActionProps;
}

export function SpecialMessageCard({ block, row, tokens, actionProps }: SpecialMessageCardProps) {
  const { openBot, helperToggle } = row.actions;
  const { onLongPress, ...accessibility } = actionProps;
  useI18n();
  const width = wideCardWidth(row.columnWidth);
  switch (block.kind) {
    case "subagent":
      return (
        <HelperMessageCard
          block={block}
          tokens={tokens}
          width={width}
          actionProps={actionProps}
          onToggle={helperToggle}
        />
      );
    case "child_bot":
      return (
        <Text {...accessibility} style={[typeScale.body, { color: tokens.mutedForeground }]}>
          <BotMention
            block={block}
            color={knownBotColor(row, block.botId)}
            tokens={tokens}
            onOpenBot={openBot}
          />
          {block.status === "archived" && ` ${t("archived")}`}
          {block.status === "deleted" && ` ${t("deleted")}`}
        </Text>
      );
    case "cloud_agent":
      return (
        <CloudAgentCard block={block} tokens={tokens} width={width} actionProps={actionProps} />
      );
  }
}

type CloudAgentProps = Pick<SpecialMessageCardProps, "tokens" | "actionProps"> & {
  block: BlockOf<"cloud_agent">;
  width: number;
};

function CloudAgentCard({ block, tokens, width, actionProps }: CloudAgentProps) {
  const { card, cardForeground, mutedForeground } = tokens;
  const title = block.title || t("Cloud agent");
  const pullRequest = cloudAgentHttpsUrl(block.prUrl);
  const link = pullRequest ?? cloudAgentHttpsUrl(block.url);
  const status = cloudAgentStatus(block.status, tokens);
  const detail = pullRequest ? t("Pull request") : block.branch;
  return (
    <Pressable
      {...actionProps}
      accessibilityRole={link ? "link" : "text"}
      accessibilityLabel={`${title}: ${status.text}`}
      disabled={!link}
      testID="cloud-agent-card"
      onPress={() => link && openWebPage(link).catch(() => {})}
      android_ripple={androidRipple()}
      style={[styles.card, { backgroundColor: card, width }]}
    >
      <View style={styles.row}>
        <Text style={[typeScale.cardTitle, styles.title, { color: cardForeground }]}>{title}</Text>
        <Text style={[typeScale.caption, { color: status.color }]}>{status.text}</Text>
      </View>
      {detail ? (
        <Text style={[typeScale.secondary, { color: mutedForeground }]}>{detail}</Text>
      ) : null}
    </Pressable>
  );
}

function cloudAgentStatus(status: string, { warning, success, destructive }: Tokens) {
  switch (status) {
    case "running":
      return { text: t("running"), color: warning };
    case "finished":
      return { text: t("finished"), color: success };
    case "cancelled":
      return { text: t("cancelled"), color: destructive };
    case "expired":
      return { text: t("expired"), color: destructive };
    default:
      return { text: t("failed"), color: destructive };
  }
}

const styles = StyleSheet.create({
  card: { maxWidth: "100%", borderRadius: 20, padding: 16, gap: 4, overflow: "hidden" },
  row: { flexDirection: "row", alignItems: "baseline", gap: 12 },
  title: { flex: 1 },
});
