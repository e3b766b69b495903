/** What a message says and shows. The kinds of its blocks decide how it is laid out. */
import { memo, type ReactNode, useCallback, useMemo } from "react";
import { StyleSheet, View } from "react-native";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { AskBlock } from "../cards/AskBlock";
import { InstructionUndo } from "../cards/InstructionUndo";
import { SpecialMessageCard } from "../cards/SpecialMessageCard";
import { withBlockMentions } from "../links/mentionLinks";
import type { MessageActionProps } from "../row/messageActions";
import type { MessageRowProps } from "../types";
import { ApprovalCard } from "./ApprovalCard";
import { AttachmentLayout } from "./AttachmentLayout";
import { AgentEventLabel, ChannelLine, PeerReceipt } from "./agentEvents";
import { ConnectionCards, type LayoutProps, SpeakerName, TextLayout } from "./bubbleLayouts";
import { blockRuns, bubbleLayout, knownBotColor, withUserBubble } from "./bubbleRules";
import { MessageMentions } from "./caption";

interface BubbleProps {
  row: MessageRowProps;
  actionProps: MessageActionProps;
}

export const MessageBubble = memo(function MessageBubble(props: BubbleProps) {
  const { message, mentions, userBubble } = props.row;
  const palette = useMobileTokens();
  const tokens = useMemo(() => withUserBubble(palette, userBubble), [palette, userBubble]);
  const runs = useMemo(() => {
    const named = (mentions ?? []).map(({ botId, name }) => ({ id: botId, name }));
    return blockRuns(withBlockMentions(message.blocks, named));
  }, [message, mentions]);
  const drawn = runs.map(({ key, special, blocks }) =>
    special ? (
      <SpecialMessageCard
        key={key}
        block={special}
        row={props.row}
        tokens={tokens}
        actionProps={props.actionProps}
      />
    ) : (
      <MessageBubbleContent key={key} {...props} tokens={tokens} blocks={blocks} />
    ),
  );
  return (
    <Mentioning row={props.row} tokens={tokens}>
      {drawn.length === 1 ? drawn[0] : <View style={styles.stack}>{drawn}</View>}
    </Mentioning>
  );
});

type MentioningProps = Pick<LayoutProps, "row" | "tokens"> & { children: ReactNode };

/** Lets the texts within draw the bots that the message mentions. */
function Mentioning({ row, tokens, children }: MentioningProps) {
  const { mentions, bots, members, actions } = row;
  const colorOf = useCallback(
    (botId: string) => knownBotColor({ bots, members }, botId),
    [bots, members],
  );
  if (!mentions?.length) return children;
  return (
    <MessageMentions
      mentions={mentions}
      colorOf={colorOf}
      tokens={tokens}
      onOpenBot={actions.openBot}
    >
      {children}
    </MessageMentions>
  );
}

const MessageBubbleContent = memo(function MessageBubbleContent(props: LayoutProps) {
  const layout = useMemo(() => bubbleLayout(props.blocks), [props.blocks]);
  switch (layout.kind) {
    case "undo":
      return <InstructionUndo {...layout.undo} />;
    case "handoff":
      return <AgentEventLabel {...props} handoff={layout.handoff} />;
    case "peer":
      return <PeerReceipt {...props} receipt={layout.receipt} />;
    case "channel":
      return <ChannelLine {...props} relayed={layout.relayed} />;
    case "attachments":
      return <AttachmentLayout {...props} />;
    case "text":
      return <TextLayout {...props} />;
    case "question":
    case "approval":
    case "connections":
      return (
        <View style={styles.stack}>
          <SpeakerName row={props.row} tokens={props.tokens} />
          {layout.kind === "question" && <AskBlock {...props} ask={layout.ask} />}
          {layout.kind === "approval" && <ApprovalCard {...props} ask={layout.ask} />}
          <ConnectionCards {...props} />
        </View>
      );
  }
});

const styles = StyleSheet.create({ stack: { gap: 8 } });
