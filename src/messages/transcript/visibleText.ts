/** What a reader sees of a Markdown text, as plain text: its lines, without marks. */
import MarkdownIt, { type Token } from "markdown-it";
import { droppedTableHtmlText } from "@/contract/thread/tableHtml";
import { readUnspacedEmphasis } from "../markdown/unspacedEmphasis";

/** Raw HTML is recognised here only to be left out. */
const parser = readUnspacedEmphasis(new MarkdownIt({ html: true }));
parser.validateLink = () => true;

/** How many line breaks at least part a block from its neighbours. */
type Break = 1 | 2;

export function visibleTextFromMarkdown(markdown: string): string {
  const pieces: (string | Break)[] = [];
  let cell: "first" | "later" | undefined;
  for (const token of parser.parse(markdown, {})) {
    const { type, content, children, hidden, nesting } = token;
    if (type === "tr_open") cell = "first";
    else if (type === "tr_close") cell = undefined;
    if (type === "th_open" || type === "td_open") {
      if (cell === "later") pieces.push("\t");
      cell = "later";
    } else if (type === "inline") {
      pieces.push(lineText(children ?? [], cell !== undefined));
    } else if (type === "fence" || type === "code_block") {
      pieces.push(1, content.replace(/\n$/, ""), 1);
    } else if (type.startsWith("paragraph")) {
      if (!hidden) pieces.push(2);
    } else if (token.block && type !== "html_block" && !/^t[hd]_/.test(type) && nesting !== 0) {
      pieces.push(1);
    }
  }
  return joined(pieces);
}

function lineText(tokens: readonly Token[], isInCell: boolean): string {
  const text = tokens.map(({ type, content }) => {
    if (type === "text" || type === "code_inline") return content;
    if (type === "softbreak") return " ";
    if (type === "hardbreak") return "\n";
    return type === "html_inline" && isInCell ? (droppedTableHtmlText(content) ?? "") : "";
  });
  return text
    .join("")
    .split("\n")
    .map((line) => line.replace(/[ \t]+/g, " ").trim())
    .join("\n");
}

/** Breaks that meet count once, as much as the greater of them asks for. */
function joined(pieces: readonly (string | Break)[]): string {
  let text = "";
  let pending = 0;
  for (const piece of pieces) {
    if (typeof piece === "number") pending = Math.max(pending, piece);
    else if (piece) {
      text += (text && "\n".repeat(pending)) + piece;
      pending = 0;
    }
  }
  return text;
}
