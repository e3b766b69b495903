import { plainTextFromMarkdown } from "@/shared/text/plainText";
import { checkGrowth } from "./growth";

/** What people write, and what somebody might write to keep the app busy. */
const texts = {
  "ordinary prose":
    "Some **bold** text with `code`, a [link](https://x.example) and _more_ of it.\n",
  "tables and lists": "| one | two |\n|---|---|\n- an item\n1. the first\n\n",
  "code blocks that nobody closes":
    "```typescript\n~~~~ with some code\n````\nand a line of text\n",
  "backticks that match nothing": "`one``two```three````four",
  "open brackets": "[](",
  "open addresses": "<a@a.",
  "addresses full of dots": "<a@.@.@.@.@.@.@.@.@.@.",
  "open quotes in tags": `<a b="'`,
  "tags without an end": "<a href <!",
  "open underscores": "_one __two words_ and more of them ",
  "open stars and tildes": "**one of them\n*two ~~three and four ~",
  "white space": " \t",
  escapes: "an escaped \\* and \\_ in a text\n",
};

checkGrowth("Markdown to plain text", texts, (text) => {
  plainTextFromMarkdown(text, { maxSource: text.length });
});
