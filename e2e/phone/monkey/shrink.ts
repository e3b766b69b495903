/** Finds the shortest row of steps after which the same thing goes wrong. */
import type { Finding } from "./findings";
import { play } from "./play";
import { type Step, wordsOf } from "./steps";

/** Findings are the same when they break the same rule in words that begin alike. */
export async function shrink(
  server: string,
  steps: Step[],
  isSame: (found: Finding) => boolean,
  say: (text: string) => void,
): Promise<Step[] | undefined> {
  const fails = async (given: Step[]) => {
    const options = { server, seed: 1, given, count: given.length, rest: 10_000, until: isSame };
    return (await play(options)).some(isSame);
  };
  let length = 10;
  say(`the last ${length} steps`);
  while (!(await fails(steps.slice(-length)))) {
    if (length >= steps.length) return undefined;
    length *= 2;
    say(`the last ${length} steps`);
  }
  let shortest = steps.slice(-length);
  for (let size = Math.ceil(shortest.length / 2); size >= 1; size = Math.floor(size / 2)) {
    for (let at = 0; at < shortest.length; ) {
      const fewer: Step[] = [...shortest.slice(0, at), ...shortest.slice(at + size)];
      if (fewer.length > 0 && (await fails(fewer))) {
        shortest = fewer;
        say(`${shortest.length}: ${shortest.map(wordsOf).join(" > ").slice(0, 300)}`);
      } else at += size;
    }
  }
  return shortest;
}
