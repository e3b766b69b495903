export const DAY_MS = 86_400_000;

/** The clock of kids mode. Tests move it, so that a limit ends, a code expires or a Sunday comes. */
let ahead = 0;

export const kidsNow = () => new Date(Date.now() + ahead);
export const later = (ms: number) => new Date(kidsNow().getTime() + ms).toISOString();

export function moveKidsClock(minutes: number) {
  ahead += minutes * 60_000;
}

/** Keeps no server alive. */
export const wait = (ms: number) =>
  new Promise<void>((resolve) => void setTimeout(resolve, ms).unref());

const LOOK_MS = 5_000;

/** By this clock: whoever moves it need not wait as long. */
export async function waitUntil(time: string) {
  while (later(0) < time) await wait(LOOK_MS);
}
