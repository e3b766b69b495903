/** Says what a bot's computer is doing, and opens it. */
import { StyleSheet, Text, useWindowDimensions, View } from "react-native";
import { t } from "@/i18n/translate";
import { useI18n } from "@/i18n/useI18n";
import {
  TAKEOVER_COMPUTER_DONE_STATE,
  TAKEOVER_COMPUTER_PENDING_STATE,
  TAKEOVER_COMPUTER_SKIPPED_STATE,
} from "@/shared/live/agentCards";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { useMobileTokens, useResolvedAppearance } from "@/ui/theme/useTheme";
import { type Tokens, typeScale } from "@/ui/tokens/tokens";
import type { BlockOf } from "../bubble/bubbleRules";
import { ChatMarkdown } from "../markdown/ChatMarkdown";
import type { MessageAccessibility } from "../row/messageActions";
import { useThreadReadOnly } from "../row/threadReadOnly";
import { threadCardWidth } from "../transcript/presentation";

export interface ComputerCardProps {
  block: BlockOf<"computer">;
  onOpen?: (() => void) | undefined;
  accessibility: MessageAccessibility;
}

export function ComputerCard({ block, onOpen, accessibility }: ComputerCardProps) {
  useI18n();
  const tokens = useMobileTokens();
  const colorScheme = useResolvedAppearance();
  const { width } = useWindowDimensions();
  const readOnly = useThreadReadOnly();
  const { card, foreground } = tokens;
  const state = computerState(block.state, tokens);
  return (
    <View style={[styles.card, { backgroundColor: card, width: threadCardWidth(width) }]}>
      <View style={styles.top}>
        <Text {...accessibility} style={[typeScale.cardTitle, { color: foreground }]}>
          {t("Computer")}
        </Text>
        <Text style={[typeScale.caption, { color: state.color }]}>{state.text}</Text>
      </View>
      {block.text !== "" && (
        <ChatMarkdown palette={tokens} colorScheme={colorScheme}>
          {block.text}
        </ChatMarkdown>
      )}
      {onOpen && !readOnly && (
        <NativeActionButton label={t("Open computer")} prominence="secondary" onPress={onOpen} />
      )}
    </View>
  );
}

function computerState(state: string, { warning, mutedForeground, success }: Tokens) {
  switch (state) {
    case TAKEOVER_COMPUTER_PENDING_STATE:
      return { text: t("Needs you"), color: warning };
    case TAKEOVER_COMPUTER_SKIPPED_STATE:
      return { text: t("Skipped"), color: mutedForeground };
    case TAKEOVER_COMPUTER_DONE_STATE:
      return { text: t("Done"), color: success };
    default:
      return { text: state, color: success };
  }
}

const styles = StyleSheet.create({
  card: { borderRadius: 20, padding: 16, gap: 10 },
  top: {
    flexDirection: "row",
    flexWrap: "wrap",
    alignItems: "baseline",
    justifyContent: "space-between",
    columnGap: 12,
  },
});
