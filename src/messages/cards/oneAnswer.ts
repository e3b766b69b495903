/**
 * A double tap answers one question, never the next one, which may stand in the place of the first by
 * then.
 */
import { useState } from "react";
import { useOneAtATime } from "@/client/screen/useOneAtATime";

const REST_MS = 1_000;

let last = { card: {}, at: Number.NEGATIVE_INFINITY };

/** Runs one answer at a time. For a second after it, no other card takes a press. */
export function useOneAnswer() {
  const [card] = useState(() => ({}));
  const { busy, run: runAlone } = useOneAtATime();
  const note = () => {
    last = { card, at: Date.now() };
  };
  const isMeant = () => last.card === card || Date.now() - last.at >= REST_MS;
  const run = async (answer: () => Promise<void>) => {
    if (!isMeant()) return;
    note();
    await runAlone(answer);
    note();
  };
  return { busy, run, isMeant };
}
