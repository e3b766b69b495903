/**
 * A double tap answers one question, never the next one, which may stand in the place of the first by
 * then.
 */
import { useState } from "react";
import { useOneAtATime } from "@/client/screen/useOneAtATime";

const REST_MS = 1_000;

let last = { card: {}, at: Number.NEGATIVE_INFINITY };

/** Runs one answer at a time. Until nothing was pressed for a second, no other card takes a press. */
export function useOneAnswer() {
  const [card] = useState(() => ({}));
  const { busy, run: runAlone } = useOneAtATime();
  const note = (answered = card) => {
    last = { card: answered, at: Date.now() };
  };
  const isMeant = () => last.card === card || Date.now() - last.at >= REST_MS;
  const run = async (answer: () => Promise<void>) => {
    // Whoever goes on tapping still means the answer before.
    if (!isMeant()) return note(last.card);
    note();
    await runAlone(answer);
    note();
  };
  return { busy, run, isMeant };
}
