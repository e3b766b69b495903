/** A voice call as one card: how long it was and what it was about, with its words on request. */
import { useState } from "react";
import { Pressable, StyleSheet, Text, View } from "react-native";
import { useI18n } from "@/i18n/useI18n";
import type { Store } from "@/shared/state/store";
import { plainTextFromMarkdown } from "@/shared/text/plainText";
import { speechFromBlocks } from "@/shared/voice/speechFromBlocks";
import { type VoiceChat, voiceChatDuration, voiceChatSummary } from "@/shared/voice/voiceChats";
import { NativeSymbol } from "@/ui/controls/NativeSymbol";
import { mobileTokens } from "@/ui/theme/appearanceStore";
import { useThemedStyles } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";
import { type GrowingMessages, useGrown } from "../history/growth";

/** A call of an hour reads 60:00. */
const clock = (seconds: number) =>
  `${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, "0")}`;

interface Props {
  group: VoiceChat;
  growing: Store<GrowingMessages>;
}

export function VoiceChatCard({ group: drawn, growing }: Props) {
  const group = { ...drawn, messages: useGrown(growing, drawn.messages) };
  const { t } = useI18n();
  const styles = useThemedStyles(createStyles);
  const [expanded, setExpanded] = useState(false);
  const summary = expanded ? "" : voiceChatSummary(group);
  return (
    <View style={styles.card}>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={expanded ? t("Hide transcript") : t("Show transcript")}
        aria-expanded={expanded}
        onPress={() => setExpanded(!expanded)}
        style={({ pressed }) => [styles.header, pressed && styles.pressed]}
      >
        <NativeSymbol android="pulse" color={styles.quiet.color} />
        <Text style={styles.title}>{t("Voice chat")}</Text>
        <Text style={styles.duration}>{clock(voiceChatDuration(group))}</Text>
        <NativeSymbol
          android={expanded ? "chevron-up" : "chevron-down"}
          color={styles.quiet.color}
          size={14}
        />
      </Pressable>
      {summary !== "" && (
        <Text numberOfLines={1} style={[styles.summary, styles.quiet]}>
          {summary}
        </Text>
      )}
      {expanded && <Transcript group={group} />}
    </View>
  );
}

const plainLines = (markdown: string) =>
  markdown
    .split("\n")
    .map((line) => plainTextFromMarkdown(line))
    .join("\n")
    .trim();

function Transcript({ group }: { group: VoiceChat }) {
  const { t } = useI18n();
  const styles = useThemedStyles(createStyles);
  const lines = group.messages
    .filter((message) => message !== group.marker)
    .map(({ id, role, blocks }) => ({ id, role, text: plainLines(speechFromBlocks(blocks)) }))
    .filter(({ text }) => text !== "");
  return (
    <View style={styles.transcript}>
      {lines.map(({ id, role, text }) => (
        <Text
          key={id}
          accessibilityLabel={role === "user" ? `${t("You")}: ${text}` : undefined}
          style={role === "user" ? [styles.mine, styles.quiet] : styles.theirs}
        >
          {text}
        </Text>
      ))}
    </View>
  );
}

function createStyles() {
  const { accent, card, cardForeground, foreground, mutedForeground } = mobileTokens();
  return StyleSheet.create({
    card: {
      alignSelf: "flex-start",
      maxWidth: "88%",
      borderRadius: 20,
      backgroundColor: card,
      paddingHorizontal: 14,
      paddingBottom: 4,
    },
    header: { flexDirection: "row", alignItems: "center", gap: 8, minHeight: 44 },
    pressed: { opacity: 0.6 },
    title: { ...typeScale.cardTitle, color: cardForeground, flexShrink: 1 },
    duration: {
      ...typeScale.secondary,
      color: mutedForeground,
      fontVariant: ["tabular-nums"],
      marginEnd: 4,
    },
    quiet: { color: mutedForeground },
    summary: { ...typeScale.secondary, paddingBottom: 10 },
    transcript: { gap: 8, paddingBottom: 10 },
    mine: { ...typeScale.secondary, alignSelf: "flex-end", maxWidth: "88%" },
    theirs: {
      ...typeScale.secondary,
      color: foreground,
      alignSelf: "flex-start",
      maxWidth: "88%",
      borderRadius: 14,
      backgroundColor: accent,
      overflow: "hidden",
      paddingHorizontal: 12,
      paddingVertical: 8,
    },
  });
}
