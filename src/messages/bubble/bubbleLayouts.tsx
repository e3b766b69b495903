/** The layouts of a message's blocks. `bubbleRules` decides which one a message takes. */
import { useState } from "react";
import { Pressable, StyleSheet, Text, View } from "react-native";
import type { ThreadTarget } from "@/artifacts/files/artifactRequests";
import { isInlineImageBlock } from "@/artifacts/files/inlineImages";
import { blockText } from "@/client/thread/messageText";
import { isAttachmentAudioMimeType } from "@/contract/thread/attachments";
import type { MessageBlock } from "@/contract/thread/messageBlocks";
import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import { useI18n } from "@/i18n/useI18n";
import { formatFileSize } from "@/shared/display/fileSize";
import { isStreamingMessageId } from "@/shared/live/liveMessages";
import { messagingProviderLabel } from "@/shared/messaging/providers";
import { memberName } from "@/shared/thread/groupMentions";
import { speakerColorFor } from "@/thread/send/messagePreview";
import type { MessageRowProps } from "@/thread/types";
import { NativeSymbol } from "@/ui/controls/NativeSymbol";
import { useResolvedAppearance } from "@/ui/theme/useTheme";
import { fontWeight, type Tokens, typeScale } from "@/ui/tokens/tokens";
import { AppConnectCard } from "../cards/AppConnectCard";
import { AskActions } from "../cards/AskActions";
import { ChoiceCard } from "../cards/ChoiceCard";
import { ComputerCard } from "../cards/ComputerCard";
import { McpApprovalCard } from "../cards/McpApprovalCard";
import { ChatMarkdown } from "../markdown/ChatMarkdown";
import type { MessageActionProps } from "../row/messageActions";
import { messagePresentationSegments } from "../transcript/presentation";
import { AudioAttachment } from "./AudioAttachment";
import { askOutcome, type BlockOf, blocksOf, fileBadge, plainAskTitle } from "./bubbleRules";
import { MessageCaption } from "./caption";
import { InlineImageAttachment } from "./InlineImageAttachment";
import { shareArtifact } from "./openArtifact";
import { PeerReceiptLine } from "./PeerReceiptLine";

/** What every layout is given: the row's own data, and the blocks that it has to draw. */
export interface LayoutProps {
  row: MessageRowProps;
  message: ThreadMessage;
  blocks: readonly MessageBlock[];
  tokens: Tokens;
  actionProps: MessageActionProps;
  /** The row itself watches for long presses and double taps. */
  doubleTapSurface: boolean;
}

const cardBotId = ({ row, message }: LayoutProps) => message.botId ?? row.bubbleBotId;

const threadTargetOf = ({ groupId, bubbleBotId }: MessageRowProps): ThreadTarget =>
  groupId ? { groupId } : { botId: bubbleBotId };

const bubbleColors = (role: ThreadMessage["role"], tokens: Tokens) =>
  role === "user"
    ? { backgroundColor: tokens.chatUser, label: tokens.chatUserForeground }
    : { backgroundColor: tokens.muted, label: tokens.foreground };

export function speakerOf({ row, message }: Pick<LayoutProps, "row" | "message">) {
  if (message.role !== "bot") return undefined;
  const name = memberName(row.members, message.botId) ?? row.botName;
  return { name, color: speakerColorFor(row.bots, row.members, message.botId) };
}

function SpeakerName(props: LayoutProps) {
  const speaker = props.row.showBotSenderName ? speakerOf(props) : undefined;
  if (!speaker?.name) return null;
  const color = speaker.color ?? props.tokens.mutedForeground;
  return (
    <Text style={[typeScale.footnote, { color, fontWeight: fontWeight.medium }]}>
      {speaker.name}
    </Text>
  );
}

function Caption({ message, tokens, text }: LayoutProps & { text: string }) {
  const colorScheme = useResolvedAppearance();
  const streaming = isStreamingMessageId(message.id);
  return <MessageCaption role={message.role} {...{ text, tokens, colorScheme, streaming }} />;
}

export function ConnectionCards(props: LayoutProps & { withApprovals?: boolean }) {
  const { message, blocks, withApprovals = true } = props;
  const place = { botId: cardBotId(props), threadId: message.threadId };
  return (
    <>
      {blocksOf(blocks, "app_connect").map((block) => (
        <AppConnectCard key={block.provider} {...place} messageId={message.id} block={block} />
      ))}
      {withApprovals &&
        blocksOf(blocks, "mcp_approval").map((block) => (
          <McpApprovalCard key={block.serverId} {...place} block={block} />
        ))}
    </>
  );
}

export function TextLayout(props: LayoutProps) {
  const { row, message, blocks } = props;
  const { actions, groupId, bubbleBotId } = row;
  const computerBotId = message.botId ?? (groupId ? undefined : bubbleBotId);
  const { t } = useI18n();
  const speaker = speakerOf(props)?.name || t("Bot");
  return (
    <View style={styles.stack}>
      {messagePresentationSegments(blocks).map((segment) => (
        <TextCard key={segment.kind} {...props} blocks={segment.blocks} />
      ))}
      {blocksOf(blocks, "choice").map((block) => (
        <ChoiceCard
          key={block.question}
          botId={cardBotId(props)}
          block={block}
          onDismissed={() => actions.dismissChoice(message.id, block.question)}
        />
      ))}
      {blocksOf(blocks, "computer").map((block) => (
        <ComputerCard
          key={`${block.state}:${block.text}`}
          block={block}
          onOpen={computerBotId ? () => actions.openComputer(computerBotId, speaker) : undefined}
        />
      ))}
      <ConnectionCards {...props} withApprovals={false} />
    </View>
  );
}

function TextCard(props: LayoutProps) {
  const { message, blocks, tokens, actionProps, doubleTapSurface } = props;
  const text = blockText({ blocks: [...blocks] });
  if (!text) return null;
  const { onLongPress, ...accessibility } = actionProps;
  const { backgroundColor } = bubbleColors(message.role, tokens);
  const style = [styles.bubble, { backgroundColor }];
  const content = (
    <>
      <SpeakerName {...props} />
      <Caption {...props} text={text} />
    </>
  );
  if (doubleTapSurface) {
    return (
      <View {...accessibility} style={style}>
        {content}
      </View>
    );
  }
  return (
    <Pressable {...accessibility} focusable={false} onLongPress={onLongPress} style={style}>
      {content}
    </Pressable>
  );
}

export function AttachmentLayout(props: LayoutProps) {
  const { row, message, blocks, tokens } = props;
  const { backgroundColor } = bubbleColors(message.role, tokens);
  const caption = blocksOf(blocks, "text")
    .flatMap(({ text }) => text || [])
    .join("\n");
  const hasInlineImage = blocks.some(isInlineImageBlock);
  const hasSpeaker = row.showBotSenderName && Boolean(speakerOf(props)?.name);
  const bubble = [styles.bubble, { backgroundColor }];
  const group = (caption || hasSpeaker) && (
    <View key="caption" style={hasInlineImage ? bubble : undefined}>
      <SpeakerName {...props} />
      {caption ? <Caption {...props} text={caption} /> : null}
    </View>
  );
  const attachments = blocks.flatMap((block) => {
    if (block.kind !== "image" && block.kind !== "file") return [];
    const isFree = !hasInlineImage || isInlineImageBlock(block);
    return [
      <View key={block.artifactId} style={isFree ? undefined : bubble}>
        <Attachment {...props} block={block} />
      </View>,
    ];
  });
  return (
    <View style={[styles.stack, message.role === "user" && styles.endAligned]}>
      <View style={hasInlineImage ? styles.free : bubble}>
        {group}
        {attachments}
      </View>
      <ConnectionCards {...props} />
    </View>
  );
}

function Attachment(props: LayoutProps & { block: BlockOf<"image" | "file"> }) {
  const { row, message, block, tokens, actionProps } = props;
  const { t } = useI18n();
  const { label } = bubbleColors(message.role, tokens);
  const target = threadTargetOf(row);
  const { artifactId } = block;
  if (block.kind === "image") {
    const name = block.name || t("Image");
    const mimeType = block.mimeType || "image/png";
    if (isInlineImageBlock(block)) {
      return (
        <InlineImageAttachment
          {...{ target, artifactId, name, mimeType, actionProps }}
          labelColor={label}
          onOpen={() => row.actions.previewImage({ artifactId, name, mimeType })}
        />
      );
    }
    const open = () =>
      void shareArtifact({ target, artifactId, name, mimeType }, t("Could not open image"));
    return (
      <Pressable {...actionProps} accessibilityRole="link" onPress={open}>
        <Text style={{ color: label }}>🖼 {name}</Text>
      </Pressable>
    );
  }
  if (isAttachmentAudioMimeType(block.mimeType)) {
    const { mimeType } = block;
    const name = block.name || t("File");
    const labelColor = message.role === "user" ? label : undefined;
    return <AudioAttachment {...{ target, artifactId, name, mimeType, labelColor, actionProps }} />;
  }
  return <FileRow {...props} block={block} />;
}

function FileRow(props: LayoutProps & { block: BlockOf<"file"> }) {
  const { row, message, block, tokens, actionProps } = props;
  const { t } = useI18n();
  const { label } = bubbleColors(message.role, tokens);
  const { artifactId, size } = block;
  const mimeType = block.mimeType || "text/plain";
  const name = block.name || t("File");
  const open = () => {
    if (mimeType === "text/markdown") {
      const shown = block.name || t("Markdown file");
      return row.actions.previewMarkdown({ artifactId, name: shown, mimeType });
    }
    const file = { target: threadTargetOf(row), artifactId, name, mimeType };
    void shareArtifact(file, t("Could not open file"));
  };
  const sizeText = formatFileSize(size);
  return (
    <Pressable
      accessibilityRole="button"
      {...actionProps}
      onPress={open}
      style={({ pressed }) => [styles.file, pressed && styles.pressed]}
    >
      <View style={[styles.tile, { backgroundColor: tokens.accent }]}>
        <NativeSymbol android="document-text-outline" size={20} color={label} />
        <Text style={[styles.badge, { color: label }]}>{fileBadge(name)}</Text>
      </View>
      <View style={styles.fileText}>
        <Text numberOfLines={1} style={[typeScale.secondary, { color: label }]}>
          {name}
        </Text>
        {sizeText ? (
          <Text style={[typeScale.footnote, styles.faint, { color: label }]}>{sizeText}</Text>
        ) : null}
      </View>
    </Pressable>
  );
}

/** A question that wants a decision: an approval, or a change of instructions. */
export function ApprovalCard(props: LayoutProps & { ask: BlockOf<"ask"> }) {
  const { row, message, ask, tokens, actionProps } = props;
  const { t } = useI18n();
  const title =
    ask.text && (ask.instructionUpdate ? t("Update instructions?") : plainAskTitle(ask.text));
  const isCode = ask.detailFormat === "code" || (!ask.detailFormat && ask.approvalEffectId);
  const detailColor = ask.detailFormat === "text" ? tokens.foreground : tokens.mutedForeground;
  const detailStyle = isCode ? [typeScale.caption, styles.code] : typeScale.secondary;
  return (
    <View style={[styles.card, { backgroundColor: tokens.card }]}>
      {title ? (
        <Text {...actionProps} style={[typeScale.cardTitle, { color: tokens.foreground }]}>
          {title}
        </Text>
      ) : null}
      {ask.detail ? <Text style={[detailStyle, { color: detailColor }]}>{ask.detail}</Text> : null}
      <View style={styles.footer}>
        {ask.status === "answered" ? (
          <Text style={{ color: ask.answer === "deny" ? tokens.mutedForeground : tokens.success }}>
            {askOutcome(ask)}
          </Text>
        ) : row.canAnswer ? (
          <AskActions ask={ask} onAnswer={(answer) => row.actions.answer(message, answer)} />
        ) : (
          <Text style={[typeScale.caption, { color: tokens.mutedForeground }]}>
            {t("No longer active")}
          </Text>
        )}
      </View>
    </View>
  );
}

/** In a group, one bot hands the conversation to another. A press shows what it said. */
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
        {...actionProps}
        onPress={() => setIsExpanded(!isExpanded)}
        style={styles.eventLine}
      >
        <NativeSymbol android="swap-horizontal" size={14} color={tokens.mutedForeground} />
        <Text style={[styles.small, { color: tokens.mutedForeground }]}>{label}</Text>
      </Pressable>
      {isExpanded && handoff.text ? (
        <View style={[styles.card, { backgroundColor: tokens.card }]}>
          <ChatMarkdown palette={tokens} colorScheme={colorScheme}>
            {handoff.text}
          </ChatMarkdown>
        </View>
      ) : null}
    </View>
  );
}

export function PeerReceipt(
  props: LayoutProps & { receipt: BlockOf<"bot_message_sent" | "bot_message_received"> },
) {
  const { row, receipt, tokens, actionProps } = props;
  const { t } = useI18n();
  const isSent = receipt.kind === "bot_message_sent";
  const peerBotId = isSent ? receipt.toBotId : receipt.fromBotId;
  const ownName = (isSent ? receipt.toBotName : receipt.fromBotName) || t("Bot");
  const { botId, groupId, bots, members, peerExchange, actions } = row;
  const color =
    bots.find(({ id }) => id === peerBotId)?.color ??
    members?.find((member) => member.botId === peerBotId)?.color;
  const opens = !groupId && botId && botId !== peerBotId;
  return (
    <PeerReceiptLine
      peerBotId={peerBotId}
      peerBotName={peerExchange?.peerBotName || ownName}
      color={color ?? tokens.mutedForeground}
      count={peerExchange?.count ?? 1}
      direction={isSent ? "sent" : "received"}
      onPress={opens ? () => actions.openPeerChat({ peerBotId, peerBotName: ownName }) : undefined}
      actionProps={actionProps}
    />
  );
}

export function ChannelLine(props: LayoutProps & { relayed: BlockOf<"channel_message"> }) {
  const { relayed, tokens, actionProps } = props;
  const text = [styles.small, styles.centered, { color: tokens.mutedForeground }];
  return (
    <Pressable {...actionProps} style={styles.event}>
      <Text style={text}>{messagingProviderLabel(relayed.provider, relayed.transport)}</Text>
      <Text style={text}>
        {relayed.fromLabel}: {relayed.text}
      </Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  stack: { gap: 8 },
  free: { gap: 8, alignItems: "flex-start" },
  endAligned: { alignItems: "flex-end" },
  bubble: {
    borderRadius: 20,
    paddingHorizontal: 14,
    paddingVertical: 10,
    gap: 4,
    maxWidth: "100%",
    alignSelf: "flex-start",
  },
  card: { borderRadius: 20, padding: 16, gap: 8, maxWidth: 576 },
  footer: { marginTop: 4 },
  code: { fontFamily: "monospace" },
  file: { flexDirection: "row", alignItems: "center", gap: 12, minWidth: 200 },
  pressed: { opacity: 0.7 },
  tile: {
    width: 44,
    height: 44,
    borderRadius: 10,
    alignItems: "center",
    justifyContent: "center",
  },
  badge: { fontSize: 8, fontWeight: "600" },
  fileText: { flexShrink: 1 },
  faint: { opacity: 0.7 },
  event: { alignItems: "center", gap: 8, width: "100%" },
  eventLine: { flexDirection: "row", alignItems: "center", gap: 6, paddingVertical: 4 },
  small: { fontSize: 13 },
  centered: { textAlign: "center" },
});
