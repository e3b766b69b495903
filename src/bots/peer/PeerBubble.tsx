/** One message between two bots, with its pictures and files. */
import { router } from "expo-router";
import { Pressable, StyleSheet, Text, View } from "react-native";
import { isInlineImageBlock } from "@/client/files/inlineImages";
import type { MessageBlock } from "@/contract/thread/messageBlocks";
import { useI18n } from "@/i18n/useI18n";
import { InlineImageAttachment } from "@/messages/bubble/InlineImageAttachment";
import { shareArtifact } from "@/messages/bubble/openArtifact";
import { ChatMarkdown } from "@/messages/markdown/ChatMarkdown";
import { readableOn } from "@/shared/bots/personaColors";
import type { PeerMessage } from "@/shared/thread/peerHistory";
import { blendedColor } from "@/ui/theme/colors";
import { useMobileTokens, useResolvedAppearance } from "@/ui/theme/useTheme";
import { fontWeight, typeScale } from "@/ui/tokens/tokens";

export interface Speaker {
  name: string;
  color: string | undefined;
}

interface Props {
  message: PeerMessage;
  botId: string;
  speaker: Speaker;
}

type Attachment = Extract<MessageBlock, { kind: "file" | "image" }>;

const isAttachment = (block: MessageBlock): block is Attachment =>
  block.kind === "file" || block.kind === "image";

export function PeerBubble({ message, botId, speaker }: Props) {
  const tokens = useMobileTokens();
  const colorScheme = useResolvedAppearance();
  const isSent = message.direction === "sent";
  const attachments = (message.blocks ?? []).filter(isAttachment);
  const files = attachments.map((block, at) => (
    <PeerAttachment key={at} block={block} botId={botId} />
  ));
  const standsApart = attachments.some(isInlineImageBlock);
  const fill = blendedColor(isSent ? tokens.accent : tokens.muted, tokens.background);
  return (
    <View style={[styles.message, isSent && styles.sent]}>
      <View style={[styles.bubble, isSent && styles.sent, { backgroundColor: fill }]}>
        <Text
          numberOfLines={1}
          style={[styles.speaker, { color: readableOn(fill, speaker.color || tokens.foreground) }]}
        >
          {speaker.name}
        </Text>
        {message.text !== "" && (
          <ChatMarkdown palette={tokens} colorScheme={colorScheme}>
            {message.text}
          </ChatMarkdown>
        )}
        {!standsApart && files}
      </View>
      {standsApart && files}
    </View>
  );
}

function PeerAttachment({ block, botId }: { block: Attachment; botId: string }) {
  const { t } = useI18n();
  const { link } = useMobileTokens();
  const target = { botId };
  const { artifactId = "", name, mimeType } = block;
  const file = { artifactId, name, mimeType };
  if (isInlineImageBlock(block)) {
    const open = () => router.push({ pathname: "/image", params: { ...target, ...file } });
    return <InlineImageAttachment target={target} {...file} onOpen={open} />;
  }
  return (
    <Pressable
      accessibilityRole="button"
      onPress={() => void shareArtifact({ target, ...file }, t("Could not open file"))}
      style={styles.file}
    >
      <Text style={[typeScale.body, { color: link }]}>{name}</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  // Room within each row: a browser that scrolls the list doesn't count gaps between them.
  message: { maxWidth: "85%", alignSelf: "flex-start", paddingVertical: 5, gap: 6 },
  sent: { alignSelf: "flex-end" },
  bubble: {
    alignSelf: "flex-start",
    maxWidth: "100%",
    borderRadius: 20,
    paddingHorizontal: 14,
    paddingVertical: 10,
    gap: 2,
  },
  speaker: { ...typeScale.caption, fontWeight: fontWeight.semibold },
  file: { minHeight: 44, justifyContent: "center" },
});
