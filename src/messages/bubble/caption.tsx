/** The text of a message, and the bots that it mentions. */
import { createContext, type ReactNode, useCallback, useContext } from "react";
import { StyleSheet, Text, View } from "react-native";
import type { MessageRole } from "@/contract/thread/repliesAndReactions";
import { readableOn, resolvePersonaColorDef } from "@/shared/bots/personaColors";
import { BotDot } from "@/ui/bots/BotDot";
import { NativeSymbol } from "@/ui/controls/NativeSymbol";
import { fontWeight, type Tokens } from "@/ui/tokens/tokens";
import { ChatMarkdown } from "../markdown/ChatMarkdown";
import { LongPressContext, type RenderMention } from "../markdown/contexts";
import { LinkifiedText } from "../markdown/LinkifiedText";
import type { BlockOf } from "./bubbleRules";

type OpenBot = (botId: string, name: string) => void;

export const MessageMentionsContext = createContext<RenderMention | undefined>(undefined);

interface CaptionProps {
  role: MessageRole;
  text: string;
  tokens: Tokens;
  colorScheme: "light" | "dark";
  streaming: boolean;
}

/** Bots write Markdown. What the user writes is shown as it was typed. */
export function MessageCaption({ role, text, tokens, colorScheme, streaming }: CaptionProps) {
  const renderMention = useContext(MessageMentionsContext);
  if (role === "user") {
    const color = tokens.chatUserForeground;
    return (
      <LinkifiedText color={color} linkColor={color} palette={tokens}>
        {text}
      </LinkifiedText>
    );
  }
  return (
    <ChatMarkdown
      streaming={streaming}
      palette={tokens}
      colorScheme={colorScheme}
      {...(renderMention && { renderMention })}
    >
      {text}
    </ChatMarkdown>
  );
}

interface MentionsProps {
  mentions: readonly BlockOf<"child_bot">[];
  colorOf: (botId: string) => string | undefined;
  tokens: Tokens;
  onOpenBot: OpenBot;
  children: ReactNode;
}

export function MessageMentions({ mentions, colorOf, tokens, onOpenBot, children }: MentionsProps) {
  const render = useCallback<RenderMention>(
    (botId) => {
      const block = mentions.find((mention) => mention.botId === botId);
      const shown = { color: colorOf(botId), tokens, onOpenBot };
      return block && <BotMention block={block} {...shown} />;
    },
    [mentions, colorOf, tokens, onOpenBot],
  );
  return <MessageMentionsContext value={render}>{children}</MessageMentionsContext>;
}

interface MentionProps {
  block: BlockOf<"child_bot">;
  color: string | undefined;
  tokens: Tokens;
  onOpenBot: OpenBot;
}

/** A bot's name with its dot. It leads to the bot while there is one. */
export function BotMention({ block, color, tokens, onOpenBot }: MentionProps) {
  const { botId, name, status } = block;
  const longPress = useContext(LongPressContext);
  const isLink = status === "created" && color !== undefined;
  const text = isLink
    ? readableOn(tokens.muted, resolvePersonaColorDef(botId, color).light)
    : tokens.foreground;
  return (
    <Text
      {...(isLink && {
        accessibilityRole: "link" as const,
        onPress: () => onOpenBot(botId, name),
        onLongPress: longPress,
      })}
      style={{ color: text, fontWeight: fontWeight.medium }}
    >
      <View style={styles.mark}>
        <View style={styles.markContent}>
          {isLink ? (
            <BotDot color={color} identity={botId} />
          ) : (
            <NativeSymbol android="person" size={14} color={tokens.mutedForeground} />
          )}
        </View>
      </View>
      {name}
    </Text>
  );
}

const styles = StyleSheet.create({
  mark: { width: 21, height: 16, transform: [{ translateY: 3 }] },
  // Out of the flow, or browsers would put the dot on the line instead of the mark.
  markContent: { ...StyleSheet.absoluteFill, alignItems: "center", justifyContent: "center" },
});
