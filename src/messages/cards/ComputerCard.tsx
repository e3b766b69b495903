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
import { typeScale } from "@/ui/tokens/tokens";
import type { BlockOf } from "../bubble/bubbleRules";
import { ChatMarkdown } from "../markdown/ChatMarkdown";
import { useThreadReadOnly } from "../row/threadReadOnly";
import { threadCardWidth } from "../transcript/presentation";

export interface ComputerCardProps {
  block: BlockOf<"computer">;
  onOpen?: (() => void) | undefined;
}

export function ComputerCard({ block, onOpen }: ComputerCardProps) {
  useI18n();
  const tokens = useMobileTokens();
  const colorScheme = useResolvedAppearance();
  const { width } = useWindowDimensions();
  const readOnly = useThreadReadOnly();
  const { card, foreground, warning, mutedForeground, success } = tokens;
  const states: Record<string, [text: string, color: string]> = {
    [TAKEOVER_COMPUTER_PENDING_STATE]: [t("Needs you"), warning],
    [TAKEOVER_COMPUTER_SKIPPED_STATE]: [t("Skipped"), mutedForeground],
    [TAKEOVER_COMPUTER_DONE_STATE]: [t("Done"), success],
  };
  const [state, color] = states[block.state] ?? [block.state, success];
  return (
    <View style={[styles.card, { backgroundColor: card, width: threadCardWidth(width) }]}>
      <View style={styles.top}>
        <Text style={[typeScale.cardTitle, { color: foreground }]}>{t("Computer")}</Text>
        <Text style={[typeScale.caption, { color }]}>{state}</Text>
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

const styles = StyleSheet.create({
  card: { borderRadius: 20, padding: 16, gap: 10 },
  top: { flexDirection: "row", alignItems: "baseline", justifyContent: "space-between", gap: 12 },
});
