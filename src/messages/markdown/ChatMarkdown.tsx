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
import {
  growingBlocks,
  type MarkdownDocument,
  type MarkdownBlock as ParsedBlock,
  parseMarkdown,
} from "./parser";
import { type MarkdownStyles, markdownStyles } from "./styles";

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
              {stretchesOf(blocks).map((stretch, at, { length }) => (
                <Stretch
                  key={stretch[0]?.start}
                  blocks={stretch}
                  styles={styles}
                  colorScheme={colorScheme}
                  hasCursor={streaming && at === length - 1}
                />
              ))}
            </View>
          </MarkdownRenderContext>
        </LinkFaviconsPausedContext>
      </MentionRenderContext>
    </LinkPressContext>
  );
});

interface StretchProps {
  blocks: readonly ParsedBlock[];
  styles: MarkdownStyles;
  colorScheme: ColorScheme;
  hasCursor: boolean;
}

const STRETCH = 12;

function stretchesOf(blocks: readonly ParsedBlock[]): (readonly ParsedBlock[])[] {
  const count = Math.ceil(blocks.length / STRETCH);
  return Array.from({ length: count }, (_, at) => blocks.slice(at * STRETCH, (at + 1) * STRETCH));
}

/** Some blocks in a row. With each word that comes, React looks at every stretch, and not at every block. */
const Stretch = memo(function Stretch({ blocks, hasCursor, ...look }: StretchProps) {
  return blocks.map(({ start, node }, at) => (
    <MarkdownBlock
      key={start}
      node={node}
      hasCursor={hasCursor && at === blocks.length - 1}
      {...look}
    />
  ));
}, isSameStretch);

function isSameStretch(before: StretchProps, next: StretchProps): boolean {
  return (
    before.styles === next.styles &&
    before.colorScheme === next.colorScheme &&
    before.hasCursor === next.hasCursor &&
    before.blocks.length === next.blocks.length &&
    before.blocks.every((block, at) => block === next.blocks[at])
  );
}

function useParsed(text: string): MarkdownDocument {
  // Not state: whatever was parsed before, the same text gives the same blocks.
  const [last] = useState<{ document?: MarkdownDocument }>({});
  last.document = parseMarkdown(text, last.document);
  return last.document;
}
