/**
 * How much longer a function takes for a text that is ten times as long. Both are measured in one
 * run, so the speed of the machine does not count.
 */

const SHORT = 10_000;
const LONG = 100_000;
/** Ten for the length, and some for what the engine does with longer texts. */
const LIMIT = 12;

/** The texts are named by what they repeat. The one that grows fastest counts. */
export function checkGrowth(
  name: string,
  patterns: Readonly<Record<string, string>>,
  work: (text: string) => void,
): void {
  const growths = Object.entries(patterns).map(([what, pattern]) => {
    const text = (length: number) => pattern.repeat(length / pattern.length + 1).slice(0, length);
    return { what, growth: growth(text(SHORT), text(LONG), work) };
  });
  const { what, growth: worst } = growths.reduce((a, b) => (b.growth > a.growth ? b : a));
  console.log(`${name}: ×${worst.toFixed(1)} for ten times the text (${what}), limit ×${LIMIT}`);
  if (worst > LIMIT) process.exitCode = 1;
}

const ROUNDS = 40;

/** Alternates between the two, so that a busy moment of the machine hits both. */
function growth(short: string, long: string, work: (text: string) => void): number {
  let bestShort = Number.POSITIVE_INFINITY;
  let bestLong = Number.POSITIVE_INFINITY;
  for (let round = 0; round < ROUNDS; round++) {
    const start = performance.now();
    for (let call = 0; call < 10; call++) work(short);
    const between = performance.now();
    work(long);
    bestShort = Math.min(bestShort, (between - start) / 10);
    bestLong = Math.min(bestLong, performance.now() - between);
  }
  return bestLong / bestShort;
}
