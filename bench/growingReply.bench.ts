/** A reply of 50 KB that grows word by word, against drawing it whole at each word. */
import { ESSAY_TEXT } from "../server/bots/texts";
import type { DrawReply } from "./apps/reply/src/app/index";
import { exportApp } from "./exportApp";
import { compare, withSlowPhone } from "./slowPhone";

const LIMIT = 0.05;
/** The reply is looked at where it has reached these parts of its length. */
const LENGTHS = [0.1, 0.3, 0.5, 0.7, 0.9];
const WORDS = 40;

/** Draws the reply whole, and then each of the words that follow. */
function measure({ words, lengths, count }: { words: string[]; lengths: number[]; count: number }) {
  const { drawReply } = globalThis as typeof globalThis & { drawReply: DrawReply };
  const textOf = (size: number) => words.slice(0, size).join("");
  // The first draw prepares what later ones use.
  drawReply(textOf(words.length), 0);
  let [whole, growing] = [0, 0];
  for (const [copy, length] of lengths.entries()) {
    const start = Math.round(words.length * length);
    whole += drawReply(textOf(start), copy + 1) * count;
    for (let size = start + 1; size <= start + count; size += 1) {
      growing += drawReply(textOf(size), copy + 1);
    }
  }
  return { own: growing, reference: whole };
}

void withSlowPhone(
  async ({ openPage }) => {
    const { page } = await openPage();
    await page.goto("/");
    await page.waitForFunction(() => "drawReply" in globalThis);
    const words = ESSAY_TEXT.split(/(?<=\s)/);
    const reply = { words, lengths: LENGTHS, count: WORDS };
    await compare("A reply of 50 KB word by word, to drawing it whole each time", LIMIT, () =>
      page.evaluate(measure, reply),
    );
  },
  { WEB_APP: exportApp("reply") },
);
