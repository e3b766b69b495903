/** Draws a block of Markdown with all that stands in it, each kind of node by its rule. */
import { Fragment, memo, type ReactNode } from "react";
import { StyleSheet, Text, type TextStyle, View } from "react-native";
import { codeBlockRule, fenceRule } from "./codeRules";
import type { ColorScheme } from "./contexts";
import { foreignDirection } from "./foreignDirection";
import { imageRule } from "./imageRule";
import { linkRule } from "./linkRule";
import { listItemRule } from "./listRule";
import { cellPlainText, type MarkdownNode } from "./nodes";
import type { Place, Rule } from "./rule";
import type { MarkdownStyles } from "./styles";
import { cellRule, rowRule, tableRule } from "./tableRules";

interface Props {
  node: MarkdownNode;
  styles: MarkdownStyles;
  colorScheme: ColorScheme;
  hasCursor: boolean;
}

/** A block that stays the same is not drawn again, however much follows it. */
export const MarkdownBlock = memo(function MarkdownBlock({ node, styles, ...rest }: Props) {
  return draw(node, { parents: [], index: 0, styles, inherited: styles.texts.body, ...rest });
});

function draw(node: MarkdownNode, place: Place): ReactNode {
  const inherited = textLook(node, place);
  const parents = [node, ...place.parents];
  const last = node.children.length - 1;
  const children = node.children.map((child, index) => {
    const hasCursor = place.hasCursor && index === last;
    const drawn = draw(child, { ...place, parents, index, inherited, hasCursor });
    return typeof drawn === "string" ? drawn : <Fragment key={index}>{drawn}</Fragment>;
  });
  return rules[node.type](node, children, { ...place, inherited });
}

/** The look that a node gives to the text within it, also through containers in between. */
function textLook(node: MarkdownNode, { inherited, styles: { texts } }: Place) {
  const look = blockLook(node, texts);
  return look
    ? StyleSheet.flatten([inherited, look, alignments[node.attributes.style ?? ""]])
    : inherited;
}

/** The alignments of table columns, as the parser tells them. */
const alignments: Record<string, TextStyle | undefined> = {
  "text-align:center": { textAlign: "center" },
  "text-align:right": { textAlign: "right" },
};

function blockLook({ type, markup }: MarkdownNode, texts: MarkdownStyles["texts"]) {
  if (type === "heading") return texts[HEADINGS[markup] ?? "h1"];
  return type === "blockquote" || type === "th" || type === "td" ? texts[type] : undefined;
}

/** The headings, by the marks that they are written with. */
const HEADINGS: Record<string, `h${1 | 2 | 3 | 4 | 5 | 6}`> = {
  "-": "h2",
  "##": "h2",
  "###": "h3",
  "####": "h4",
  "#####": "h5",
  "######": "h6",
};

const CURSOR = "▍";

/** A run of text. */
const textRule: Rule = (node, children, { inherited, styles, hasCursor, parents }) => {
  const writingDirection = foreignDirection(cellPlainText(node));
  const isHeading = parents.some(({ type }) => type === "heading");
  return (
    <Text
      accessibilityRole={isHeading ? "header" : undefined}
      style={[inherited, writingDirection && foreign[writingDirection]]}
    >
      {children}
      {hasCursor && <Text style={styles.texts.cursor}>{CURSOR}</Text>}
    </Text>
  );
};

const foreign = StyleSheet.create({
  ltr: { width: "100%", writingDirection: "ltr", textAlign: "left" },
  rtl: { width: "100%", writingDirection: "rtl", textAlign: "right" },
});

const inView =
  (name: keyof MarkdownStyles["views"]): Rule =>
  (_, children, { styles }) => <View style={styles.views[name]}>{children}</View>;

const inText =
  (name: keyof MarkdownStyles["texts"]): Rule =>
  (_, children, { styles }) => <Text style={styles.texts[name]}>{children}</Text>;

const childrenOnly: Rule = (_, children) => children;

const rules: Record<MarkdownNode["type"], Rule> = {
  text: ({ content }) => content,
  softbreak: () => "\n",
  hardbreak: () => "\n",
  code_inline: ({ content }, _, { styles }) => (
    <Text style={styles.texts.codeInline}>{content}</Text>
  ),
  strong: inText("strong"),
  em: inText("em"),
  s: inText("s"),
  link: linkRule,
  blocklink: linkRule,
  image: imageRule,
  textgroup: textRule,
  paragraph: childrenOnly,
  heading: childrenOnly,
  blockquote: inView("quote"),
  bullet_list: inView("list"),
  ordered_list: inView("list"),
  list_item: listItemRule,
  fence: fenceRule,
  code_block: codeBlockRule,
  hr: inView("rule"),
  table: tableRule,
  thead: childrenOnly,
  tbody: childrenOnly,
  tr: rowRule,
  th: cellRule,
  td: cellRule,
};
