import type { MarkdownNode } from "./nodes";
import { growingBlocks, markdownCodeBlocks, parseMarkdown } from "./parser";

/** Short enough to compare by eye: type(children) and the text in quotes. */
function outline({ type, content, children }: MarkdownNode): string {
  const inner = children.map(outline).join(" ");
  if (type === "text") return JSON.stringify(content);
  return inner ? `${type}(${inner})` : type;
}
const outlineOf = (text: string) => parseMarkdown(text).blocks.map(({ node }) => outline(node));

test.each([
  ["one line after another", "a\nb", [`paragraph(textgroup("a" softbreak "b"))`]],
  ["a break in a table", "|a<br>b|\n|-|", [`table(thead(tr(th(textgroup("a" hardbreak "b")))))`]],
  ["other tags", "<b>x</b>", [`paragraph(textgroup("<b>x</b>"))`]],
  ["an image between words", "a ![i](x) b", [`paragraph(textgroup("a ") image textgroup(" b"))`]],
  ["an image in bold text", "**a ![](x)**", [`paragraph(textgroup(strong("a ")) image)`]],
  ["a linked image", "[ ![](x) ](y)", ["paragraph(blocklink(image))"]],
  [
    "emphasis without spaces",
    "**注意：**请**「看」**",
    [`paragraph(textgroup(strong("注意：") "请" strong("「看」")))`],
  ],
  ["a target of any kind", "[a](javascript:b)", [`paragraph(textgroup(link("a")))`]],
  [
    "a written address",
    "**https://a.example/b_c_d**",
    [`paragraph(textgroup(strong(link("https://a.example/b_c_d"))))`],
  ],
])("%s", (_, text, expected) => {
  expect(outlineOf(text)).toEqual(expected);
});

test("a table that a phone would draw for minutes is text, wherever it stands", () => {
  const table = (rows: number) => `> |a|b|\n> |-|-|\n${"> |1|2|\n".repeat(rows)}`;
  const inQuote = (rows: number) => parseMarkdown(table(rows)).blocks[0]?.node.children[0];
  expect(inQuote(2_499)?.type).toBe("table");
  expect(inQuote(2_500)?.type).toBe("paragraph");
  expect(outline(inQuote(2_500) as MarkdownNode)).toContain('"a | b\\n1 | 2\\n');
});

test.each([
  ["list items", "- x\n".repeat(9_000)],
  ["lines of code", `\`\`\`\n${"x\n".repeat(20_000)}`],
  ["emphasis", "*x* ".repeat(9_000)],
])("a text of endless %s is shown as it was written, from there on", (_, text) => {
  const blocks = parseMarkdown(`# Title\n\n${text}`).blocks;
  expect(blocks.map(({ node }) => node.type)).toEqual(["heading", "paragraph"]);
  expect(blocks[1]?.node.children[0]?.children).toMatchObject([{ type: "text", content: text }]);
});

const growing = {
  "a list that goes on after a blank line": "1. a\n\n2. b\n\n   c\n3) d\n",
  "a list that a paragraph ends": "- a\n\n- b\n  - c\n\n    d\n\ne\n- f",
  "an underlined heading": "a\n\nb\nc\n---\nd\n===\n",
  "a table": "a\n\n|a|b|\n|:-|-:|\n|1|`|`|\n| 2\n\nb | c\n--|--\n",
  "code that opens and closes": "a\n```js\nb\n\n# c\n```\nd\n~~~\ne\n\n    f\n",
  "a table that is none after all": "a\n\nb c\nd | e\n-|-|f g",
  "code that is none after all": "a\n``` b c` d",
  "indented code": "a\n\n    b\n\n    c\n\td\ne",
  quotes: "> a\nb\n\n> c\n> ```\n> d\n\ne",
  "emphasis, links and images": "**a** _b_ `c` [d](e) ![f](g) <h:i> https://j.k\n\n**l\n\nm**",
  "links defined below": "[a] and [b][c]\n\nd\n\n[a]: https://a.example\n[c]: x 'y'\n\n[a]: z\n[d]",
  "a definition that is none after all": "[a] b\n\nc\n\n[a]: d e\n\n[f",
  "line ends of other systems": "a\r\n\r\n- b\r\rc\r\n\r\n> d\r\n",
  "tags, rules and escapes": "<div>\na\n</div>\n\n***\n\\# b\n\n&amp; c\n***\n",
  "characters of two units": "😀 a\n\n# 😀\n\n😀",
};

test.each(Object.entries(growing))("a text that grows reads like the whole: %s", (_, text) => {
  let grown = parseMarkdown("");
  for (let length = 1; length <= text.length; length++) {
    const now = text.slice(0, length);
    grown = parseMarkdown(now, grown);
    expect(grown).toEqual(parseMarkdown(now));
  }
});

test("settled blocks stay the same objects, and a changed text is read anew", () => {
  const before = parseMarkdown("# a\n\nb\n\nc\n\nd");
  const after = parseMarkdown("# a\n\nb\n\nc\n\nd e", before);
  expect(after.blocks.map((block, at) => block === before.blocks[at])).toEqual([
    true,
    true,
    true,
    false,
  ]);
  expect(parseMarkdown("# a\n\nb\n\nc\n\nd", before)).toBe(before);
  expect(parseMarkdown("x\n\ny", before)).toEqual(parseMarkdown("x\n\ny"));
});

test.each([
  [
    "a paragraph above the dash of a list",
    "a\n\nb\n-",
    [`paragraph(textgroup("a"))`, `paragraph(textgroup("b"))`],
  ],
  [
    "a link without its address",
    "- [a](htt",
    [`bullet_list(list_item(paragraph(textgroup(link("a")))))`],
  ],
  ["code", "```\n**a", ["fence"]],
  ["a first mark", "#", []],
])("while it grows, %s shows no unfinished marks", (_, text, expected) => {
  expect(growingBlocks(parseMarkdown(text)).map(({ node }) => outline(node))).toEqual(expected);
});

test("thousands of levels end nothing", () => {
  const deep = "*a ".repeat(30_000);
  expect(growingBlocks(parseMarkdown(deep))).toHaveLength(1);
});

test("code blocks are found wherever they stand", () => {
  const text = "```\n \n```\n- a\n  ~~~ b\n  c\n\n  ~~~\n\n> ```\n> d\n\n    e\n";
  expect(markdownCodeBlocks(text)).toEqual(["c\n", "d", "e"]);
});
