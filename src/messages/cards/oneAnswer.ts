/**
 * Who taps on answers one question, never the next one, which may stand in the place of the first by
 * then.
 */
import { useState } from "react";
import { useOneAtATime } from "@/client/screen/useOneAtATime";
import { hearingTouches } from "@/platform/touches";

const REST_MS = 1_000;
/** A finger that taps on strays no further. */
const SAME_PLACE = 40;

let last = { card: {}, at: Number.NEGATIVE_INFINITY };
let touched = { pageX: Number.NaN, pageY: Number.NaN };

const isResting = () => Date.now() - last.at < REST_MS;

/**
 * For the view around all cards. A finger that taps on also meets buttons that take no press yet, or
 * nothing, until the next question comes.
 */
export const aroundCards = hearingTouches(({ pageX, pageY }) => {
  const strayed = Math.hypot(pageX - touched.pageX, pageY - touched.pageY);
  if (strayed <= SAME_PLACE && isResting()) last.at = Date.now();
  touched = { pageX, pageY };
});

/** Runs one answer at a time. No other card takes a press for a second after it, nor while somebody taps on. */
export function useOneAnswer() {
  const [card] = useState(() => ({}));
  const { busy, run: runAlone } = useOneAtATime();
  const note = () => {
    last = { card, at: Date.now() };
  };
  const isMeant = () => {
    if (last.card !== card && isResting()) return false;
    note();
    return true;
  };
  const run = async (answer: () => Promise<void>) => {
    if (!isMeant()) return;
    await runAlone(answer);
    note();
  };
  return { busy, run, isMeant };
}
