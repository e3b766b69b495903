/** What the layouts of a message share, and the plainest of them: a bubble with text. */
import type { ReactElement } from "react";
import { StyleSheet, Text, View, type ViewStyle } from "react-native";
import { blockText } from "@/client/thread/messageText";
import type { ThreadTarget } from "@/client/thread/threadTarget";
import type { MessageBlock } from "@/contract/thread/messageBlocks";
import { t } from "@/i18n/translate";
import { useI18n } from "@/i18n/useI18n";
import { readableOn } from "@/shared/bots/personaColors";
import { isStreamingMessageId } from "@/shared/live/liveMessages";
import { useResolvedAppearance } from "@/ui/theme/useTheme";
import { fontWeight, type Tokens, typeScale } from "@/ui/tokens/tokens";
import { AppConnectCard } from "../cards/AppConnectCard";
import { ChoiceCard } from "../cards/ChoiceCard";
import { ComputerCard } from "../cards/ComputerCard";
import { McpApprovalCard } from "../cards/McpApprovalCard";
import type { MessageAccessibility, MessageActionProps } from "../row/messageActions";
import { speakerColorFor, speakerNameFor } from "../row/messagePreview";
import { type KindAt, messagePresentationSegments } from "../transcript/presentation";
import type { MessageRowProps } from "../types";
import { type BlockOf, blocksOf } from "./bubbleRules";
import { MessageCaption } from "./caption";

/** What every layout is given: the row's own data, and the blocks that it has to draw. */
export interface LayoutProps {
  row: MessageRowProps;
  blocks: readonly MessageBlock[];
  tokens: Tokens;
  actionProps: MessageActionProps;
}

export const targetOfRow = ({ groupId, bubbleBotId }: MessageRowProps): ThreadTarget =>
  groupId ? { groupId } : { botId: bubbleBotId };

/** What the user says stands on the right, in colours of its own. */
export const bubbleStyle = ({ message }: MessageRowProps, tokens: Tokens): ViewStyle[] =>
  message.role === "user"
    ? [styles.bubble, { alignSelf: "flex-end", backgroundColor: tokens.chatUser }]
    : [styles.bubble, { alignSelf: "flex-start", backgroundColor: tokens.muted }];

export const labelColor = ({ message }: MessageRowProps, tokens: Tokens) =>
  message.role === "user" ? tokens.chatUserForeground : tokens.foreground;

function speakerOf(row: MessageRowProps) {
  const { message } = row;
  if (message.role !== "bot") return undefined;
  const { bots, members, inGroup, botName } = row;
  // Of a bot that was deleted no name is left, and the group's would be a wrong one.
  const name = speakerNameFor(bots, members, message.botId) ?? (inGroup ? t("Bot") : botName);
  return { name, color: speakerColorFor(bots, members, message.botId) };
}

/** Nothing where everybody knows who speaks. */
export const namedSpeaker = (row: MessageRowProps) => {
  const speaker = row.showBotSenderName ? speakerOf(row) : undefined;
  return speaker?.name ? speaker : undefined;
};

export function SpeakerName({ row, tokens }: Pick<LayoutProps, "row" | "tokens">) {
  const speaker = namedSpeaker(row);
  const color = speaker?.color ? readableOn(tokens.muted, speaker.color) : tokens.mutedForeground;
  return speaker && <Text style={[styles.speaker, { color }]}>{speaker.name}</Text>;
}

/** The text of a message under the name of its speaker. */
export function Caption({ row, tokens, text }: LayoutProps & { text: string }) {
  const { message } = row;
  const colorScheme = useResolvedAppearance();
  const streaming = isStreamingMessageId(message.id);
  return (
    <>
      <SpeakerName row={row} tokens={tokens} />
      {text !== "" && (
        <MessageCaption
          role={message.role}
          text={text}
          tokens={tokens}
          colorScheme={colorScheme}
          streaming={streaming}
        />
      )}
    </>
  );
}

type DrawCard<Kind extends KindAt<"below">> = (
  block: BlockOf<Kind>,
  card: { botId: string; accessibility: MessageAccessibility; row: MessageRowProps },
) => ReactElement;

/** What stands below a text, in this order. */
const CARDS: { [Kind in KindAt<"below">]: DrawCard<Kind> } = {
  choice: (block, { row: { actions, message }, ...card }) => (
    <ChoiceCard
      key={block.question}
      {...card}
      block={block}
      onDismissed={() => actions.dismissChoice(message.id, block.question)}
    />
  ),
  computer: (block, { row, accessibility }) => {
    // In a group it has to be clear whose computer it is.
    const botId = row.message.botId ?? (row.groupId ? undefined : row.bubbleBotId);
    const open = (id: string) => row.actions.openComputer(id, speakerOf(row)?.name || t("Bot"));
    return (
      <ComputerCard
        key={`${block.state}:${block.text}`}
        block={block}
        onOpen={botId ? () => open(botId) : undefined}
        accessibility={accessibility}
      />
    );
  },
  app_connect: (block, { row: { message }, ...card }) => (
    <AppConnectCard
      key={block.provider}
      {...card}
      threadId={message.threadId}
      messageId={message.id}
      block={block}
    />
  ),
  mcp_approval: (block, { row: { message }, ...card }) => (
    <McpApprovalCard key={block.serverId} {...card} threadId={message.threadId} block={block} />
  ),
};

const ALL_CARDS = Object.keys(CARDS) as KindAt<"below">[];
/** What a bot wants to be connected with. These stand also beside a question or files. */
const CONNECTIONS: typeof ALL_CARDS = ["app_connect", "mcp_approval"];

const drawCards = (kinds: typeof ALL_CARDS, { row, blocks, actionProps }: LayoutProps) => {
  const { onLongPress, ...accessibility } = actionProps;
  const card = { row, accessibility, botId: row.message.botId ?? row.bubbleBotId };
  return kinds.map((kind) => {
    const draw = CARDS[kind] as DrawCard<typeof kind>;
    return blocksOf(blocks, kind).map((block) => draw(block, card));
  });
};

export const ConnectionCards = (props: LayoutProps) => drawCards(CONNECTIONS, props);

export function TextLayout(props: LayoutProps) {
  useI18n();
  return (
    <View style={styles.stack}>
      {messagePresentationSegments(props.blocks).map((segment) => (
        <MessageTextCard key={segment.kind} {...props} blocks={segment.blocks} />
      ))}
      {drawCards(ALL_CARDS, props)}
    </View>
  );
}

function MessageTextCard(props: LayoutProps) {
  const { row, blocks, tokens, actionProps } = props;
  const { t } = useI18n();
  const text = blockText({ blocks: [...blocks] });
  if (!text.trim()) return null;
  const { onLongPress, ...accessibility } = actionProps;
  // Sighted people see by its side and colour who has written it.
  const label = row.message.role === "user" ? `${t("You")}: ${text}` : undefined;
  return (
    <View accessible accessibilityLabel={label} {...accessibility} style={bubbleStyle(row, tokens)}>
      <Caption {...props} text={text} />
    </View>
  );
}

const styles = StyleSheet.create({
  stack: { gap: 8 },
  bubble: {
    maxWidth: "100%",
    // Also while an answer has nothing to show yet but half a mark.
    minHeight: 42,
    borderRadius: 20,
    paddingHorizontal: 14,
    paddingVertical: 10,
  },
  speaker: { ...typeScale.footnote, fontWeight: fontWeight.medium, marginBottom: 4 },
});
