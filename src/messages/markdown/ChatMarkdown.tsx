/** The Markdown text of a bot's message, also while it still grows. */
import { memo, useMemo, useState } from "react";
import { View } from "react-native";
import { darkTokens, type Tokens } from "@/ui/tokens/tokens";
import { useMarkdownLinkOpener } from "../links/linkPrompt";
import {
  type ColorScheme,
  LinkFaviconsPausedContext,
  LinkPressContext,
  MarkdownRenderContext,
  MentionRenderContext,
  type RenderMention,
} from "./contexts";
import { MarkdownBlock } from "./MarkdownBlock";
import { growingBlocks, type MarkdownDocument, parseMarkdown } from "./parser";
import { markdownStyles } from "./styles";

interface Props {
  children: string;
  /** The text still grows. */
  streaming?: boolean;
  renderMention?: RenderMention;
  palette?: Tokens;
  colorScheme?: ColorScheme;
}

export const ChatMarkdown = memo(function ChatMarkdown({
  children: text,
  streaming = false,
  renderMention,
  palette = darkTokens,
  colorScheme = "dark",
}: Props) {
  const openLink = useMarkdownLinkOpener();
  const settings = useMemo(
    () => ({ isStreaming: streaming, palette, colorScheme }),
    [streaming, palette, colorScheme],
  );
  const styles = markdownStyles(palette);
  const document = useParsed(text);
  const blocks = streaming ? growingBlocks(document) : document.blocks;
  return (
    <LinkPressContext value={openLink}>
      <MentionRenderContext value={renderMention}>
        <LinkFaviconsPausedContext value={streaming}>
          <MarkdownRenderContext value={settings}>
            <View style={styles.views.body}>
              {blocks.map(({ start, node }, at) => (
                <MarkdownBlock
                  key={start}
                  node={node}
                  styles={styles}
                  colorScheme={colorScheme}
                  hasCursor={streaming && at === blocks.length - 1}
                />
              ))}
            </View>
          </MarkdownRenderContext>
        </LinkFaviconsPausedContext>
      </MentionRenderContext>
    </LinkPressContext>
  );
});

function useParsed(text: string): MarkdownDocument {
  // Not state: whatever was parsed before, the same text gives the same blocks.
  const [last] = useState<{ document?: MarkdownDocument }>({});
  last.document = parseMarkdown(text, last.document);
  return last.document;
}
