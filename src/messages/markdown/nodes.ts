/** The tree that Markdown is drawn from, made from the parser's flat list of tokens. */
import type { Token } from "markdown-it";
import { withoutHeapedMarks } from "@/shared/text/seenText";

export type TextType =
  "text" | "code_inline" | "softbreak" | "hardbreak" | "strong" | "em" | "s" | "link";

export type BlockType =
  /** A run of text. What can't stand within a line, such as an image, ends it. */
  | "textgroup"
  | "image"
  /** A link around more than text. */
  | "blocklink"
  | "paragraph"
  | "heading"
  | "blockquote"
  | "bullet_list"
  | "ordered_list"
  | "list_item"
  | "fence"
  | "code_block"
  | "hr"
  | "table"
  | "thead"
  | "tbody"
  | "tr"
  | "th"
  | "td";

export interface MarkdownNode {
  type: TextType | BlockType;
  children: readonly MarkdownNode[];
  /** Text, code, or what an image shows. */
  content: string;
  /** The mark that the node was written with: "##" of a heading, "." or ")" of a list item. */
  markup: string;
  /** What stands behind the marks that open a code block. */
  sourceInfo: string;
  attributes: Readonly<Record<string, string>>;
}

const NOTHING: readonly never[] = [];
const NO_ATTRIBUTES: MarkdownNode["attributes"] = {};

/** Nobody reads what stands deeper, and thousands of levels would end the app. */
const DEEPEST = 40;

/** A phone would draw more of them for minutes. */
const MOST_CELLS = 5_000;

/** The nodes of a list of tokens in which everything that opens also closes. */
export function nodesFromTokens(tokens: readonly Token[]): MarkdownNode[] {
  const top: MarkdownNode[] = [];
  const parents = [top];
  for (const token of tokens) {
    // Emphasis leaves empty text around itself.
    if (token.type === "text" && !token.content) continue;
    const siblings = parents.at(-1) ?? top;
    if (token.type === "inline") siblings.push(...inGroups(nodesFromTokens(token.children ?? [])));
    else if (token.nesting < 0) {
      parents.pop();
      if (token.type === "table_close") writeOutHugeTable(parents.at(-1) ?? top);
    } else if (token.nesting > 0 && parents.length > DEEPEST) parents.push(siblings);
    else {
      const children: MarkdownNode[] | undefined = token.nesting > 0 ? [] : undefined;
      siblings.push(nodeFromToken(token, children));
      if (children) parents.push(children);
    }
  }
  return top;
}

/** The last of the nodes is a table that has just been closed, unless it stands too deep. */
function writeOutHugeTable(nodes: MarkdownNode[]) {
  const rows = nodes.at(-1)?.children.flatMap(({ children }) => children) ?? [];
  if (rows.reduce((count, { children }) => count + children.length, 0) <= MOST_CELLS) return;
  const lines = rows.map(({ children }) => children.map(cellPlainText).join(" | "));
  nodes.splice(-1, 1, asWritten(lines.join("\n")));
}

/** A paragraph in which no mark means anything. */
export function asWritten(text: string): MarkdownNode {
  const written = { ...group("text", NOTHING), content: withoutHeapedMarks(text) };
  return group("paragraph", [group("textgroup", [written])]);
}

/** The frame of a block of code, and its button. */
const PARTS_AROUND_CODE = 10;

/** About how many views and texts a node is drawn with. Each line of code has its own. */
export const partsOf = ({ type, content, children }: MarkdownNode): number =>
  type === "fence" || type === "code_block"
    ? PARTS_AROUND_CODE + content.split("\n").length
    : children.reduce((count, child) => count + partsOf(child), 1);

function nodeFromToken(token: Token, children: readonly MarkdownNode[] = NOTHING): MarkdownNode {
  const { markup, info: sourceInfo, attrs } = token;
  const content = withoutHeapedMarks(token.content);
  const type = token.type.replace(/_open$/, "") as MarkdownNode["type"];
  const attributes = attrs ? Object.fromEntries(attrs) : NO_ATTRIBUTES;
  return { type, children, content, markup, sourceInfo, attributes };
}

const hasImage = ({ type, children }: MarkdownNode): boolean =>
  type === "image" || children.some(hasImage);

/** Parts text where an image stands in it: only whole blocks can hold one. */
function inGroups(nodes: readonly MarkdownNode[]): MarkdownNode[] {
  if (!nodes.some(hasImage)) return [group("textgroup", nodes)];
  const groups: MarkdownNode[] = [];
  let text: MarkdownNode[] = [];
  const endText = () => {
    const run = withoutOuterBreaks(text);
    if (run.length > 0) groups.push(group("textgroup", run));
    text = [];
  };
  for (const node of nodes.flatMap(lifted)) {
    if (node.type !== "image" && node.type !== "blocklink") {
      text.push(node);
      continue;
    }
    endText();
    groups.push(node);
  }
  endText();
  return groups;
}

const group = (type: MarkdownNode["type"], children: readonly MarkdownNode[]): MarkdownNode => ({
  type,
  children,
  content: "",
  markup: "",
  sourceInfo: "",
  attributes: NO_ATTRIBUTES,
});

/** Takes images out of emphasis, and links around images out of the line. */
function lifted(node: MarkdownNode): MarkdownNode[] {
  if (node.type === "image" || !hasImage(node)) return [node];
  if (node.type === "link") {
    return [{ ...node, type: "blocklink", children: inGroups(node.children) }];
  }
  return inGroups(node.children).map((part) =>
    part.type === "textgroup" ? { ...node, children: part.children } : part,
  );
}

function withoutOuterBreaks(nodes: readonly MarkdownNode[]): readonly MarkdownNode[] {
  const shows = ({ type, content }: MarkdownNode) =>
    type !== "softbreak" && type !== "hardbreak" && (type !== "text" || content.trim() !== "");
  return nodes.slice(nodes.findIndex(shows), nodes.findLastIndex(shows) + 1);
}

/** What a node says, without its looks. */
export function cellPlainText({ type, content, children }: MarkdownNode): string {
  if (type === "text" || type === "code_inline") return content;
  if (type === "softbreak" || type === "hardbreak") return " ";
  return children.map(cellPlainText).join("");
}
