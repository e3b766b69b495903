/** What a message says and shows. The kinds of its blocks decide how it is laid out. */
import { memo, useCallback, useMemo } from "react";
import { StyleSheet, View } from "react-native";
import type { MessageRowProps } from "@/thread/types";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { AskBlock } from "../cards/AskBlock";
import { InstructionUndo } from "../cards/InstructionUndo";
import { SpecialMessageCard } from "../cards/SpecialMessageCard";
import { withBlockMentions } from "../links/mentionLinks";
import type { MessageActionProps } from "../row/messageActions";
import {
  AgentEventLabel,
  ApprovalCard,
  AttachmentLayout,
  ChannelLine,
  ConnectionCards,
  type LayoutProps,
  PeerReceipt,
  TextLayout,
} from "./bubbleLayouts";
import { blockRuns, bubbleLayout, withUserBubble } from "./bubbleRules";
import { MessageMentions } from "./caption";

interface BubbleProps {
  row: MessageRowProps;
  actionProps: MessageActionProps;
  doubleTapSurface: boolean;
}

export const MessageBubble = memo(function MessageBubble(props: BubbleProps) {
  const { row, ...rest } = props;
  const { message, mentions, bots, members, userBubble, actions } = row;
  const own = useMobileTokens();
  const tokens = useMemo(() => withUserBubble(own, userBubble), [own, userBubble]);
  const colorOf = useCallback(
    (botId: string) =>
      bots.find(({ id }) => id === botId)?.color ??
      members?.find((member) => member.botId === botId)?.color,
    [bots, members],
  );
  const shown = useMemo(() => {
    if (!mentions?.length) return message;
    const named = mentions.map(({ botId, name }) => ({ id: botId, name }));
    return { ...message, blocks: [...withBlockMentions(message.blocks, named)] };
  }, [message, mentions]);
  const body = <Runs {...rest} row={row} message={shown} tokens={tokens} />;
  if (!mentions?.length) return body;
  return (
    <MessageMentions {...{ mentions, colorOf, tokens }} onOpenBot={actions.openBot}>
      {body}
    </MessageMentions>
  );
});

function Runs(props: Omit<LayoutProps, "blocks">) {
  const { message, row } = props;
  const runs = useMemo(() => blockRuns(message.blocks), [message.blocks]);
  const drawn = runs.map(({ key, special, blocks }) =>
    special ? (
      <SpecialMessageCard
        key={key}
        block={special}
        onOpenBot={row.actions.openBot}
        onHelperToggle={row.actions.helperToggle}
      />
    ) : (
      <Run key={key} {...props} blocks={blocks} />
    ),
  );
  return drawn.length === 1 ? drawn[0] : <View style={styles.stack}>{drawn}</View>;
}

function Run(props: LayoutProps) {
  const layout = bubbleLayout(props.blocks);
  switch (layout.kind) {
    case "undo": {
      const {
        botId,
        undoVersionId = "",
        after,
      } = layout.ask.instructionUpdate ?? {
        botId: "",
        after: "",
      };
      return <InstructionUndo botId={botId} versionId={undoVersionId} instructions={after} />;
    }
    case "question":
      return (
        <View style={styles.stack}>
          <AskBlock ask={layout.ask} />
          <ConnectionCards {...props} />
        </View>
      );
    case "handoff":
      return <AgentEventLabel {...props} handoff={layout.handoff} />;
    case "peer":
      return <PeerReceipt {...props} receipt={layout.receipt} />;
    case "channel":
      return <ChannelLine {...props} relayed={layout.message} />;
    case "connections":
      return (
        <View style={styles.stack}>
          <ConnectionCards {...props} />
        </View>
      );
    case "approval":
      return (
        <View style={styles.stack}>
          <ApprovalCard {...props} ask={layout.ask} />
          <ConnectionCards {...props} />
        </View>
      );
    case "attachments":
      return <AttachmentLayout {...props} />;
    case "text":
      return <TextLayout {...props} />;
  }
}

const styles = StyleSheet.create({ stack: { gap: 8 } });
