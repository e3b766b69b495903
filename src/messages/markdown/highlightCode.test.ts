import { highlightCode, inTexts } from "./highlightCode";

/** Coloured tokens as kind:text. */
const colours = (code: string, language: string) =>
  highlightCode(code, language).map(({ tokens }) =>
    tokens.flatMap(({ text, kind }) => (kind ? [`${kind}:${text}`] : [])).join(" "),
  );

test.each([
  [
    "js",
    `const a = f("x // y", 0x1F); // b`,
    ['keyword:const function:f string:"x // y" constant:0x1F comment:// b'],
  ],
  ["ts", "/* a\n'b */ let c: Map", ["comment:/* a", "comment:'b */ keyword:let name:c type:Map"]],
  ["js", "`a\n\\` b` in", ["string:`a", "string:\\` b` keyword:in"]],
  [
    "python",
    `"""a\nb""" if None else "c`,
    [`string:"""a`, `string:b""" keyword:if constant:None keyword:else string:"c`],
  ],
  ["JSON", `{"a": "b", "c": null}`, [`name:"a" string:"b" name:"c" constant:null`]],
  ["sql", "SELECT a FROM b -- c", ["keyword:SELECT keyword:FROM comment:-- c"]],
  [
    "html",
    `<a href="b">It's Bob</a><!-- c`,
    [`keyword:<a name:href string:"b" keyword:> keyword:</a keyword:> comment:<!-- c`],
  ],
  ["yaml", "a-b: 12 # c", ["name:a-b constant:12 comment:# c"]],
  ["diff", "+a\n-b\n c", ["added:+a", "removed:-b", ""]],
  ["nothing known", "const a", [""]],
])("%s: %j", (language, code, expected) => {
  expect(colours(code, language)).toEqual(expected);
});

test("no character is lost, however odd the code", () => {
  const code = "\"\\\n'\\'\\\\ /* ` */ 1a.b {}\n\\\u{1F600}`\n\t";
  for (const language of ["ts", "py", "html", "css", "rs", "sh", "sql"]) {
    const lines = highlightCode(code, language);
    expect(lines.map(({ tokens }) => tokens.map(({ text }) => text).join("")).join("\n")).toBe(
      code,
    );
  }
});

test("lines that stay are not coloured again", () => {
  const before = highlightCode("a\n/* b\nc", "js");
  const after = highlightCode("a\n/* b\nc */\nd", "js", before);
  expect(after).toEqual(highlightCode("a\n/* b\nc */\nd", "js"));
  expect(after.map((line, at) => line === before[at])).toEqual([true, true, false, false]);
});

test.each([
  ["in many lines", "a = 1\n".repeat(100_000)],
  ["in one", "a = 1;".repeat(100_000)],
])("long code is coloured only where it begins: %s", (_, code) => {
  const pieces = highlightCode(code, "js").flatMap(({ tokens }) => tokens);
  const coloured = pieces.findLastIndex(({ kind }) => kind !== undefined);
  expect(coloured).toBeGreaterThan(1_000);
  expect(coloured).toBeLessThan(3_000);
  expect(pieces.map(({ text }) => text).join("")).toBe(code.replace(/\n/g, ""));
});

test.each([
  ["plain", "", 100],
  ["coloured", "js", 60],
])("%s code has few texts, which hold each line once", (_, language, most) => {
  const lines = highlightCode("f(1)\n\n".repeat(1_000), language);
  const texts = inTexts(lines);
  expect(texts.flat()).toEqual(lines);
  expect(texts.length).toBeLessThan(most);
  // What grows below leaves the others as they are.
  expect(inTexts([...lines, ...lines]).slice(0, texts.length - 1)).toEqual(texts.slice(0, -1));
});

test.each([
  ["css", "a-".repeat(50_000)],
  ["html", "a".repeat(100_000)],
  ["yaml", "a.b-".repeat(25_000)],
  ["js", `"${"\\".repeat(100_000)}\u2028`],
  ["js", "``".repeat(50_000)],
])("one long line of %s holds nothing up", (language, line) => {
  const start = performance.now();
  highlightCode(line, language);
  expect(performance.now() - start).toBeLessThan(1_000);
});
