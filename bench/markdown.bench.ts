import { plainTextLinkParts } from "@/messages/links/linkText";
import { withMentions } from "@/messages/links/mentionLinks";
import { highlightCode } from "@/messages/markdown/highlightCode";
import { type MarkdownDocument, parseMarkdown } from "@/messages/markdown/parser";
import { sitesInText } from "@/shared/links/sites";
import { checkGrowth } from "./growth";

/**
 * A reply of 50 KB arrives piece by piece. What parsing it costs as it grows, as a share of parsing
 * it whole at each piece.
 */
const LENGTH = 50_000;
const PIECE = 4;
const LIMIT = 1 / 20;
/** Parsing whole takes so long that only some of the pieces are tried. */
const TRIED = 100;

const SECTION = `## What changed

The **second** run is faster: see [the notes](https://example.com/notes) or https://example.com/log.
It reads \`config.json\` once and keeps it.

1. Open the settings
2. Choose *Models*

   | Model | Seconds |
   |-------|--------:|
   | small | 1.5 |

- one
- two

\`\`\`ts
const runs = await load("runs"); // the last ten
return runs.filter((run) => run.done);
\`\`\`

> Nothing else is needed.

`;
const reply = SECTION.repeat(LENGTH / SECTION.length + 1).slice(0, LENGTH);

function milliseconds(work: () => void): number {
  const start = performance.now();
  work();
  return performance.now() - start;
}

function parseGrowing() {
  let grown: MarkdownDocument | undefined;
  for (let end = 0; end <= LENGTH; end += PIECE) grown = parseMarkdown(reply.slice(0, end), grown);
}

function parseWhole() {
  for (let end = 0; end <= LENGTH; end += PIECE * TRIED) parseMarkdown(reply.slice(0, end));
}

parseWhole();
parseGrowing();
const growing = milliseconds(parseGrowing);
const whole = milliseconds(parseWhole) * TRIED;
console.log(
  `A reply that grows: ${((growing / whole) * 100).toFixed(1)} % of parsing it whole each time (${growing.toFixed(0)} of ${whole.toFixed(0)} ms), limit ${LIMIT * 100} %`,
);
if (growing > whole * LIMIT) process.exitCode = 1;

/** What somebody might write to keep the app busy. */
const texts = {
  "ordinary text": SECTION,
  "open brackets": "[",
  "open links": "[a](",
  "addresses full of brackets": "http://a.example/((",
  "mail addresses": "a@a.",
  "escaped quotes": '\\"',
  "comments that stay open": "/* a long comment that nothing ends // ",
};

checkGrowth("Links, mentions and code in a text", texts, (text) => {
  plainTextLinkParts(text);
  withMentions([text], [{ id: "1", name: "Ana" }]);
  sitesInText(text);
  highlightCode(text, "ts");
});
