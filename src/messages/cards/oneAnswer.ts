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

let touched = { pageX: 0, pageY: 0 };
/** The card that was answered, by a press in which place, and when somebody pressed there last. */
let last = { card: {}, place: touched, at: Number.NEGATIVE_INFINITY };

const tapsOn = () =>
  Date.now() - last.at < REST_MS &&
  Math.hypot(touched.pageX - last.place.pageX, touched.pageY - last.place.pageY) <= SAME_PLACE;

/** For the view around all cards. Who taps on also meets buttons that take no press yet, or nothing. */
export const aroundCards = hearingTouches(({ pageX, pageY }) => {
  touched = { pageX, pageY };
  if (tapsOn()) last.at = Date.now();
});

/**
 * Runs one answer at a time. Until nothing was pressed in its place for a second, no other card takes a
 * press there.
 */
export function useOneAnswer() {
  const [card] = useState(() => ({}));
  const { busy, run: runAlone } = useOneAtATime();
  const isMeant = () => {
    const isForAnother = last.card !== card && tapsOn();
    if (isForAnother) last.at = Date.now();
    else last = { card, place: touched, at: Date.now() };
    return !isForAnother;
  };
  const run = async (answer: () => Promise<void>) => {
    if (!isMeant()) return;
    await runAlone(answer);
    if (last.card === card) last.at = Date.now();
  };
  return { busy, run, isMeant };
}
