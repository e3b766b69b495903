import { speakable } from "./speakable";
import { spokenDecision } from "./spokenDecision";
import { speechParts, streamedUtterances, toUtterances } from "./utterances";

test.each([
  ["nothing", undefined, ""],
  ["only signs", "🎉 … !", ""],
  ["a heading", "## Results\nAll *fine*", "Results. All fine"],
  ["a heading that ends already", "## Done!\nNext", "Done! Next"],
  ["links and addresses", "[docs](http://a.b/c_(d)) at https://a.b", "docs at a link"],
  ["a table", "| a | b |\n|---|:-:|\n| 1 | 2 |", "a, b. 1, 2"],
  ["a list", "- [x] **milk**\n2. _eggs_\n> ~~no~~", "milk. eggs. no"],
  ["code", `Run \`npm test\` or \`${"x".repeat(41)}\``, "Run npm test or that snippet"],
  ["a code block", "So:\n```ts\nlet a = 1.\n```\nDone", "So. (a TypeScript code block). Done"],
  ["an unclosed code block", "So.\n~~~\nlet a", "So. (a code block)"],
  ["pictures", "![a cat](x.png) ![](y.png)", "(image: a cat). (an image)"],
  ["half of a bold text", "**Mind this. ", "Mind this."],
  ["a path", "See /usr/local/share/report.pdf now", "See report.pdf now"],
  ["words with underscores", "my_own_name", "my_own_name"],
])("%s is read aloud", (_, text, spoken) => {
  expect(speakable(text)).toBe(spoken);
});

test.each([
  ["a short sentence joins the next", "Hi. This is a longer one.", ["Hi. This is a longer one."]],
  [
    "long ones stand alone",
    "The first is long enough. So is the second.",
    ["The first is long enough.", "So is the second."],
  ],
  [
    "abbreviations and numbers end nothing",
    "See e.g. the long list of 2. Next",
    ["See e.g. the long list of 2. Next"],
  ],
  [
    "Chinese needs no spaces",
    "今天的天气非常好我们去散步吧。明天可能会下雨所以带上雨伞吧！",
    ["今天的天气非常好我们去散步吧。", "明天可能会下雨所以带上雨伞吧！"],
  ],
  [
    "a long beginning is heard in two pieces",
    `When all of this is finished at last, ${"we go on and on ".repeat(4)}`,
    ["When all of this is finished at last,", "we go on and on ".repeat(4).trim()],
  ],
])("%s", (_, text, utterances) => {
  expect(toUtterances(text)).toEqual(utterances);
});

test.each(["𝒳", "e\u0301"])("a text without spaces is cut, and no %s in half", (letter) => {
  const pieces = toUtterances(`a${letter.repeat(200)}`);
  expect(pieces.map(({ length }) => length)).toEqual([319, 82]);
  expect(() => toUtterances("a", { maxChars: 1 })).toThrow(RangeError);
});

/** Feeds a text letter by letter, as a reply arrives. */
function streamed(text: string): string[] {
  const heard: string[] = [];
  let from = 0;
  for (let length = 1; length <= text.length; length += 1) {
    const { utterances, next } = streamedUtterances(text.slice(0, length), from, false);
    heard.push(...utterances);
    from = next;
  }
  return [...heard, ...streamedUtterances(text, from, true).utterances];
}

test("a growing reply is spoken sentence by sentence, and its code never", () => {
  const code = "```ts\nconst a = 1; // First. Then more.\n\nconst b = 2;\n```";
  const reply = `Hi. Here is what you want:\n${code}\nThat was all of it. Bye`;
  expect(streamed(reply)).toEqual([
    "Hi. Here is what you want:",
    "(a TypeScript code block)",
    "That was all of it.",
    "Bye",
  ]);
  expect(streamedUtterances("Hi. ", 0, false)).toEqual({ utterances: [], next: 0 });
});

test("a reply that no request can hold goes in parts", () => {
  const sentence = "This sentence is one of very many, and none of them is lost.";
  const parts = speechParts(`${sentence} `.repeat(1000));
  expect(parts.every(({ length }) => length <= 20_000)).toBe(true);
  expect(parts.join(" ").split(sentence)).toHaveLength(1001);
});

test("markup that never closes costs no more than other text", () => {
  const started = performance.now();
  for (const opened of ["[", "![", "](", "*a", "`a", "<http://", "a/", "|", "__a", "> "]) {
    speakable(opened.repeat(20_000));
  }
  for (const empty of ["---\n", ". ", "。"]) streamedUtterances(empty.repeat(20_000), 0, false);
  expect(performance.now() - started).toBeLessThan(2_000);
});

test.each([
  ["Yes, do it", "yes"],
  ["¡Sí!", "yes"],
  ["nope", "no"],
  ["noted", null],
  ["yes?", null],
  ["yes I think that we should go", null],
])("%s decides %s", (text, decision) => {
  expect(spokenDecision(text)).toBe(decision);
});
