/**
 * Leave to act is given only by buttons that can have been read. What goes on in a chat moves them, and a
 * finger on its way to "Deny" would find another one there.
 */
import { type RefObject, useEffect, useRef, useState } from "react";
import type { View } from "react-native";
import type { WordsInFull } from "./ReadInFull";

const LOOK_MS = 150;
const STILL_MS = 700;
/** Nobody misses a button for so little. */
const SLIGHT = 4;

type Words = RefObject<WordsInFull | null>;

/** `asked` names all that has to have been read. Without it, nothing is asked that needs leave. */
export function useSteadyButtons(asked: string | undefined, words?: Words) {
  const buttons = useRef<View>(null);
  const [isReady, setReady] = useState(false);
  const [watch] = useState(() => new ButtonWatch(buttons, setReady, words));
  useEffect(() => (asked === undefined ? undefined : watch.start()), [watch, asked]);
  return {
    buttons,
    isReady: asked === undefined || isReady,
    /** Looks once more, as the buttons may have moved just now. */
    ifReady: (press: () => void) => (asked === undefined ? press() : watch.press(press)),
  };
}

class ButtonWatch {
  private top = Number.NaN;
  private movedAt = 0;

  constructor(
    private readonly buttons: { readonly current: View | null },
    private readonly onReady: (isReady: boolean) => void,
    private readonly words: Words | undefined,
  ) {}

  start() {
    this.beginAnew();
    const timer = setInterval(() => this.look(), LOOK_MS);
    return () => clearInterval(timer);
  }

  /** Until all words were in sight, a press only shows the next ones. They have to be read, too. */
  press(press: () => void) {
    this.look(() => {
      if (this.words?.current?.readOn()) this.beginAnew();
      else press();
    });
  }

  private beginAnew() {
    this.top = Number.NaN;
    this.onReady(false);
  }

  private look(onReady?: () => void) {
    const isInSight = this.words?.current?.isInSight() ?? true;
    this.buttons.current?.measureInWindow((_left, top) => {
      const now = Date.now();
      if (!(Math.abs(top - this.top) <= SLIGHT)) {
        this.top = top;
        this.movedAt = now;
      }
      const isReady = isInSight && now - this.movedAt >= STILL_MS;
      this.onReady(isReady);
      if (isReady) onReady?.();
    });
  }
}
