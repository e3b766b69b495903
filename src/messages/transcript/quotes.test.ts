/*
 * Checks which texts of a message can be quoted, what a reply keeps of a message, and how a
 * selection on the screen is traced back to its source. The cases feed small hand-made blocks to
 * the functions and compare plain strings. Sender and format matter: a bot's text is read as
 * Markdown, while the user's own is taken literally.
 */
import type { MessageBlock } from "@/contract/thread/messageBlocks";
import {
  deriveMessageQuote,
  messageReplyExcerpt,
  messageReplyPreview,
  quotableMessageSegments,
} from "./quotes";

const say = (text: string): MessageBlock => ({ kind: "text", text });
const image: MessageBlock = { kind: "image", artifactId: "a1", mimeType: "image/png", name: "" };
const file: MessageBlock = {
  kind: "file",
  artifactId: "a2",
  mimeType: "text/plain",
  name: "notes.txt",
  size: 3,
};

test.each([
  ["paragraphs lose their marks", "**One**\n\n_two_ `x`", "One\n\ntwo x"],
  ["lists give a line for each item", "- one\n- two\n  1. three", "one\ntwo\nthree"],
  ["cells are parted by tabs", "|a|b|\n|-|-|\n|1<br>2|<img alt='c'>|", "a\tb\n1 2\tc"],
  ["tags outside of tables say nothing", "a <img alt='c'> b\n\n<div>x</div>", "a b"],
  ["code keeps its lines", "Look:\n\n```js\na\n\n  b\n```", "Look:\n\na\n\n  b"],
  ["emphasis ends where it does in the chat", "**注意：**请看", "注意：请看"],
  ["links show their text", "[here](https://a.example) ![alt](b.png)", "here"],
])("%s", (_, markdown, segment) => {
  expect(quotableMessageSegments("bot", [say(markdown)])).toEqual([segment]);
});

test("what is too long or says nothing can't be quoted; the user's own marks stay", () => {
  // Neither half is too long alone. The limit counts all texts of a message together, so two
  // halves make 120,000 units and exceed 100,000, while the user's single text of exactly 100,000
  // still passes.
  const half = say("x".repeat(60_000));
  expect(quotableMessageSegments("bot", [half, half])).toEqual([]);
  expect(quotableMessageSegments("user", [say("x".repeat(100_000))])).toHaveLength(1);
  expect(quotableMessageSegments("bot", [say("<!-- note -->"), image])).toEqual([]);
  expect(quotableMessageSegments("user", [say("**a**")])).toEqual(["**a**"]);
});

// Texts are searched before other blocks, so the file placed first doesn't win over the text
// behind it. In the emoji case the text has 281 units, and a cut at 280 would split the emoji's
// two units, so the excerpt ends at 279.
test.each<[string, MessageBlock[], string]>([
  ["the first line that says anything", [file, say("\n \n**Yes**, go\nnow")], "Yes, go now"],
  ["the file's name, without text", [file], "notes.txt"],
  ["280 units at most", [say("x".repeat(300))], "x".repeat(280)],
  ["no half characters", [say(`${"x".repeat(279)}😀`)], "x".repeat(279)],
  ["nothing of a kind that is not known yet", [{ kind: "hologram" } as never], ""],
])("a reply's excerpt is %s", (_, blocks, excerpt) => {
  expect(messageReplyExcerpt(blocks, "bot")).toBe(excerpt);
});

test("a reply remembers a picture as it is, and a file by its name", () => {
  expect(messageReplyPreview([image], "bot", "b1")).toMatchObject({
    botId: "b1",
    text: "",
    attachment: { kind: "image", artifactId: "a1" },
  });
  expect(messageReplyPreview([file], "user", undefined)).toMatchObject({ text: "notes.txt" });
});

// Both sides are compared with white space squeezed and accents composed, but the quote is cut
// from the shown text. "a  b" matches "a\nb" as "a b", and the line break comes back in the
// result. A blank selection has to be turned down before the search, since an empty string is
// found at 0 in any text.
test.each([
  ["across lines", "text", "a\nb", "a  b", "a\nb"],
  ["without its marks", "markdown", "So **very\nwell** done", "very well", "very well"],
  ["in another spelling of its accents", "text", "caf\u00e9 au lait", "cafe\u0301  au", "café au"],
  ["not at all", "text", "a b", "c", undefined],
  ["not when nothing is selected", "text", "a b", " \n", undefined],
] as const)("a selection is found %s", (_, format, text, selected, quote) => {
  expect(deriveMessageQuote([say(text)], selected, format)).toBe(quote);
});
