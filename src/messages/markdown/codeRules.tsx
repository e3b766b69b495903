/** Blocks of code, coloured when their language is known, and diagrams that are written as code. */
import { Fragment, memo, type ReactNode, useContext, useState } from "react";
import { StyleSheet, Text, View } from "react-native";
import { isMermaidFence } from "../links/diagramFence";
import { type CodeTheme, codeThemes } from "./codeTheme";
import {
  CodeCopyButtonContext,
  type ColorScheme,
  MarkdownRenderContext,
  MermaidDiagramContext,
} from "./contexts";
import { type CodeLine, highlightCode, inTexts } from "./highlightCode";
import type { Rule } from "./rule";
import { SidewaysScrollView } from "./SidewaysScrollView";
import type { MarkdownStyles } from "./styles";

const codeOf = (content: string) => content.replace(/\n$/, "");

export const fenceRule: Rule = ({ content, sourceInfo }, _, { styles, colorScheme }) => {
  const code = codeOf(content);
  const [language = ""] = sourceInfo.trim().split(/\s+/, 1);
  const block = (
    <CodeFence code={code} language={language} colorScheme={colorScheme} styles={styles} />
  );
  return isMermaidFence(sourceInfo) ? <MermaidFence source={code} fallback={block} /> : block;
};

/** Indented code names no language. */
export const codeBlockRule: Rule = ({ content }, _, { styles, colorScheme }) => (
  <CodeFence code={codeOf(content)} language="" colorScheme={colorScheme} styles={styles} />
);

interface CodeProps {
  code: string;
  language: string;
  colorScheme: ColorScheme;
  styles: MarkdownStyles;
}

function CodeFence({ code, language, colorScheme, styles }: CodeProps) {
  // Not state: drawing again with the same code gives the same lines.
  const [last] = useState<{ lines?: CodeLine[]; language?: string }>({});
  const lines = highlightCode(code, language, last.language === language ? last.lines : undefined);
  Object.assign(last, { lines, language });
  const { texts, views } = styles;
  return (
    <View style={views.codeFrame}>
      {language !== "" && (
        <View style={views.codeHeader}>
          <Text style={texts.language}>{language}</Text>
        </View>
      )}
      <CodeScrollView code={code}>
        <View style={views.codeLines}>
          {inTexts(lines).map((lines, at) => (
            <CodeText key={at} lines={lines} theme={codeThemes[colorScheme]} styles={styles} />
          ))}
        </View>
      </CodeScrollView>
    </View>
  );
}

interface TextProps {
  lines: readonly CodeLine[];
  theme: CodeTheme;
  styles: MarkdownStyles;
}

/** Those that stay as code grows are not drawn again. */
const CodeText = memo(
  function CodeText({ lines, theme, styles }: TextProps) {
    return (
      <Text style={[styles.texts.code, theme.plain]}>
        {lines.map(({ tokens }, at) => (
          <Fragment key={at}>
            {at > 0 && "\n"}
            {tokens.map(({ text, kind }, at) =>
              kind ? (
                <Text key={at} style={theme[kind]}>
                  {text}
                </Text>
              ) : (
                text
              ),
            )}
          </Fragment>
        ))}
        {/* An empty line is as high as any other, also at the end. */}
        {lines.at(-1)?.text === "" && " "}
      </Text>
    );
  },
  (before, after) =>
    before.theme === after.theme &&
    before.styles === after.styles &&
    before.lines.length === after.lines.length &&
    before.lines.every((line, at) => line === after.lines[at]),
);

function CodeScrollView({ code, children }: { code: string; children: ReactNode }) {
  const CopyButton = useContext(CodeCopyButtonContext);
  const scroll = <SidewaysScrollView>{children}</SidewaysScrollView>;
  if (!CopyButton || code.trim() === "") return scroll;
  return (
    <View style={layout.besideButton}>
      {scroll}
      <CopyButton code={code} />
    </View>
  );
}

function MermaidFence({ source, fallback }: { source: string; fallback: ReactNode }) {
  const Diagram = useContext(MermaidDiagramContext);
  const { isStreaming, palette, colorScheme } = useContext(MarkdownRenderContext);
  const isDrawn = Diagram && !isStreaming && source.trim() !== "";
  return (
    <View style={layout.diagram}>
      {isDrawn ? (
        <Diagram source={source} palette={palette} colorScheme={colorScheme} fallback={fallback} />
      ) : (
        fallback
      )}
    </View>
  );
}

const layout = StyleSheet.create({
  // From the first word on, so that the text around it doesn't break anew once it is drawn.
  diagram: { width: 768, maxWidth: "100%" },
  besideButton: { flexDirection: "row", alignItems: "flex-start" },
});
