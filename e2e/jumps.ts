/**
 * Notices what jumps: text that stands elsewhere from one picture to the next though nobody has
 * touched anything. What glides to its new place doesn't jump.
 */
import type { Page } from "@playwright/test";

/** Tells each text and how far it went, in pixels. For pages that are opened afterwards. */
export async function watchJumps(page: Page): Promise<() => Promise<string[]>> {
  await page.addInitScript(noteJumps);
  return () => page.evaluate(() => (window as unknown as { jumps: string[] }).jumps);
}

interface Seen {
  text: string;
  place: DOMRect;
  since: number;
  isMoving: boolean;
  /** What to tell if it stays where it has just got to. */
  jump: string | undefined;
}

function noteJumps() {
  const FURTHEST_AT_ONCE = 12;
  const TOUCHED_FOR_MS = 500;
  /** Nobody knows yet where something stands that has only just come. */
  const NEW_FOR_MS = 50;
  const jumps: string[] = [];
  Object.assign(window, { jumps });
  let touched = Number.NEGATIVE_INFINITY;
  for (const kind of ["pointerdown", "pointerup", "wheel", "keydown", "touchmove", "resize"]) {
    addEventListener(kind, () => (touched = performance.now()), { capture: true, passive: true });
  }

  const isInView = ({ top, bottom, left, right, width }: DOMRect) =>
    width > 0 && bottom > 0 && right > 0 && top < innerHeight && left < innerWidth;
  function* shownTexts() {
    const texts = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
    while (texts.nextNode()) {
      const element = texts.currentNode.parentElement;
      const place = element?.getBoundingClientRect();
      if (!element || !place || !isInView(place)) continue;
      // What is fading is on its way out.
      const isThere = element.checkVisibility() && getComputedStyle(element).opacity === "1";
      if (isThere) yield { element, place };
    }
  }

  let seen = new Map<Element, Seen>();
  /** A text that is drawn anew is still the same to whoever reads it. */
  const drawnBefore = (text: string) => {
    const alike = [...seen].filter(([element, last]) => last.text === text && !element.isConnected);
    return alike.length === 1 && text.trim().length > 3 ? alike[0]?.[1] : undefined;
  };
  const shift = (before: DOMRect, { left, right, top }: DOMRect) => {
    const sides = [left - before.left, right - before.right];
    // Where only one side has moved, the text has changed.
    const [x = 0] = sides.sort((a, b) => Math.abs(a) - Math.abs(b));
    return { x: Math.round(x), y: Math.round(top - before.top) };
  };
  const look = () => {
    const time = performance.now();
    const now = new Map<Element, Seen>();
    for (const { element, place } of shownTexts()) {
      const text = element.textContent ?? "";
      const last = seen.get(element) ?? drawnBefore(text);
      const { x, y } = last ? shift(last.place, place) : { x: 0, y: 0 };
      const isMoving = x !== 0 || y !== 0;
      if (last?.jump && !isMoving) jumps.push(last.jump);
      const since = last?.since ?? time;
      const isJump =
        Math.max(Math.abs(x), Math.abs(y)) > FURTHEST_AT_ONCE &&
        !last?.isMoving &&
        time - since > NEW_FOR_MS &&
        time - touched > TOUCHED_FOR_MS;
      const jump = isJump ? `${text.slice(0, 60)} | ${x}, ${y}` : undefined;
      now.set(element, { text, place, since, isMoving, jump });
    }
    seen = now;
    requestAnimationFrame(look);
  };
  addEventListener("DOMContentLoaded", look);
}
