/**
 * Leave to act is given only by buttons that can have been read. What goes on in a chat moves them, and a
 * finger on its way to "Deny" would find another one there.
 */
import { useEffect, useMemo, useRef, useState } from "react";
import { Dimensions, type View } from "react-native";
import { createStore } from "@/shared/state/store";

const LOOK_MS = 150;
const STILL_MS = 700;
/** A press that comes sooner was meant for what stood in this place before. */
const READ_MS = 1_000;
/** Nobody misses a button for so little. */
const SLIGHT = 4;

const NONE: ReadonlySet<string> = new Set();

/** Messages in sight that ask for leave. The list keeps them in their place. */
export const heldQuestions = createStore(NONE);

function holdQuestion(id: string | undefined, isHeld: boolean) {
  const held = heldQuestions.get();
  if (id === undefined || held.has(id) === isHeld) return;
  const others = [...held].filter((each) => each !== id);
  heldQuestions.set(new Set(isHeld ? [...others, id] : others));
}

export const releaseQuestions = () => heldQuestions.set(NONE);

/**
 * `words` are all that has to have been read. Without them, nothing is asked that needs leave. A message
 * that is named keeps its place meanwhile.
 */
export function useSteadyButtons(words: string | undefined, messageId?: string) {
  const buttons = useRef<View>(null);
  const [isReady, setReady] = useState(false);
  const watch = useMemo(() => new ButtonWatch(messageId, buttons, setReady), [messageId]);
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
  private wasInSight = false;

  constructor(
    private readonly messageId: string | undefined,
    private readonly buttons: { readonly current: View | null },
    private readonly onReady: (isReady: boolean) => void,
  ) {}

  start() {
    this.beganAt = Date.now();
    this.onReady(false);
    const timer = setInterval(() => this.look(), LOOK_MS);
    return () => {
      clearInterval(timer);
      this.wasInSight = false;
      holdQuestion(this.messageId, false);
    };
  }

  look(press?: () => void) {
    this.buttons.current?.measureInWindow((_left, top, _width, height) => {
      const now = Date.now();
      if (!(Math.abs(top - this.top) <= SLIGHT)) {
        this.top = top;
        this.movedAt = now;
      }
      const isReady = now - this.movedAt >= STILL_MS && now - this.beganAt >= READ_MS;
      this.onReady(isReady);
      if (isReady) press?.();
      const isInSight = top >= 0 && top + height <= Dimensions.get("window").height;
      // Once: whoever writes on goes on from it, and the list follows them.
      if (isReady && isInSight && !this.wasInSight) holdQuestion(this.messageId, true);
      if (!isInSight) holdQuestion(this.messageId, false);
      this.wasInSight = isInSight && (isReady || this.wasInSight);
    });
  }
}
