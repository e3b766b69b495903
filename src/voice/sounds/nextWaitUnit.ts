export const WAIT_PATTERNS = 10;

export interface WaitUnit {
  tone: "wood" | "hollow";
  pattern: number;
}

/** No pattern comes twice in a row, whatever its tone. Before the first one, `last` is 0. */
export function nextWaitUnit(last: number, random = Math.random): WaitUnit {
  const tone = random() < 0.5 ? "wood" : "hollow";
  const hasLast = last >= 1 && last <= WAIT_PATTERNS;
  if (!hasLast) return { tone, pattern: 1 + Math.floor(random() * WAIT_PATTERNS) };
  const drawn = 1 + Math.floor(random() * (WAIT_PATTERNS - 1));
  return { tone, pattern: drawn >= last ? drawn + 1 : drawn };
}
