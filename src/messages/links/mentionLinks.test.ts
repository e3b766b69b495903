import { markdownMentionId, withBlockMentions, withMentions } from "./mentionLinks";

const ana = { id: "bot 1", name: "Ana" };
const bob = { id: "b2", name: "Bob" };
const ANA = "[Ana](tuvi-mention:bot%201)";
const BOB = "[Bob](tuvi-mention:b2)";

test.each([
  ["the first place only", "Ask Ana. Ana knows.", `Ask ${ANA}. Ana knows.`],
  ["a word of its own", "Anabel, _Ana, Ana", `Anabel, _Ana, ${ANA}`],
  ["outside code", "`Ana` ```\nAna\n``` Ana", `\`Ana\` \`\`\`\nAna\n\`\`\` ${ANA}`],
  ["outside indented code", "a\n\n    Ana\nAna", `a\n\n    Ana\n${ANA}`],
  ["outside links", "[Ana](x) ![Ana](y) Ana", `[Ana](x) ![Ana](y) ${ANA}`],
  ["after brackets that are no link", "[a] [b Ana", `[a] [b ${ANA}`],
  ["in front, where it is missing", "Hello.", `${ANA} Hello.`],
  ["above a block, where it is missing", "1. one", `${ANA}\n\n1. one`],
  [
    "instead of an older link",
    "Hi [Ana](tuvi-mention:old) and [Bob](tuvi-mention:b2)",
    `Hi ${ANA} and Bob`,
  ],
  ["once, when code never ends", "``` Ana", `${ANA}\n\n\`\`\` Ana`],
])("a mention is linked at %s", (_, text, result) => {
  expect(withMentions([text], [ana])).toEqual([result]);
});

test("several mentions share several texts", () => {
  expect(withMentions(["one Bob", "two Ana"], [ana, bob])).toEqual([`one ${BOB}`, `two ${ANA}`]);
  expect(withMentions(["one"], [ana, bob])).toEqual([`${BOB} ${ANA} one`]);
  expect(withMentions([], [ana])).toEqual([]);
});

test("a name with Markdown in it is linked again from its own link", () => {
  const odd = { id: "1", name: "my_[bot]" };
  const [linked = ""] = withMentions(["ask my_[bot] now"], [odd]);
  expect(linked).toBe(String.raw`ask [my\_\[bot\]](tuvi-mention:1) now`);
  expect(withMentions([linked], [odd])).toEqual([linked]);
});

test("only what a bot says is linked, and nothing changes without need", () => {
  const working = { kind: "progress", text: "Ana works", activity: true } as const;
  const blocks = [working, { kind: "progress", text: "Ana says" } as const];
  expect(withBlockMentions(blocks, [ana])).toEqual([
    working,
    { kind: "progress", text: `${ANA} says` },
  ]);
  expect(withBlockMentions(blocks, [])).toBe(blocks);
});

test.each([
  ["tuvi-mention:bot%201", "bot 1"],
  ["tuvi-mention:", undefined],
  ["tuvi-mention:%", undefined],
  ["https://a.example", undefined],
])("who %j mentions", (target, id) => {
  expect(markdownMentionId(target)).toBe(id);
});
