/**
 * Leave to act is given only by buttons that can have been read. What goes on in a chat moves them, and a
 * finger on its way to "Deny" would find another one there.
 */
import { useEffect, useRef, useState } from "react";
import type { View } from "react-native";

const LOOK_MS = 150;
const STILL_MS = 700;
/** A press that comes sooner was meant for what stood in this place before. */
const READ_MS = 1_000;
/** Nobody misses a button for so little. */
const SLIGHT = 4;

/** `words` are all that has to have been read. Without them, nothing is asked that needs leave. */
export function useSteadyButtons(words: string | undefined) {
  const buttons = useRef<View>(null);
  const [isReady, setReady] = useState(false);
  const [watch] = useState(() => new ButtonWatch(buttons, setReady));
  useEffect(() => (words === undefined ? undefined : watch.start()), [watch, words]);
  return {
    buttons,
    isReady: words === undefined || isReady,
    /** Looks once more, as they may have moved just now. */
    ifReady: (press: () => void) => (words === undefined ? press() : watch.look(press)),
  };
}

class ButtonWatch {
  private top = Number.NaN;
  private movedAt = 0;
  private beganAt = 0;

  constructor(
    private readonly buttons: { readonly current: View | null },
    private readonly onReady: (isReady: boolean) => void,
  ) {}

  start() {
    this.beganAt = Date.now();
    this.onReady(false);
    const timer = setInterval(() => this.look(), LOOK_MS);
    return () => clearInterval(timer);
  }

  look(press?: () => void) {
    this.buttons.current?.measureInWindow((_left, top) => {
      const now = Date.now();
      if (!(Math.abs(top - this.top) <= SLIGHT)) {
        this.top = top;
        this.movedAt = now;
      }
      const isReady = now - this.movedAt >= STILL_MS && now - this.beganAt >= READ_MS;
      this.onReady(isReady);
      if (isReady) press?.();
    });
  }
}
