/** Writes recorded input down as steps that a bot can follow. Secrets never reach a step. */
import type { TeachRecordingEvent } from "@/contract/bots/taughtSkills";

interface Point {
  x: number;
  y: number;
}

const REDACTED = "[redacted input]";
const SENSITIVE_WORD = /password|secret|token|api[_-]?key/i;
const MIN_DRAG_DISTANCE = 8;
const DEFAULT_SCROLL_COUNT = 3;
/**
 * `down` is missing because `scrollDirection` gives it for anything not listed.
 */
const SCROLL_DIRECTIONS = ["up", "left", "right"];

/** What is kept of an event: nothing that was entered into a field for secrets. */
export function sanitizeTeachRecordingEvent(event: TeachRecordingEvent): TeachRecordingEvent {
  if (!event.sensitive) return event;
  // Takes the fields out instead of masking them; `sensitive` stays, so `recordedSteps` can still
  // write a redacted step.
  const { key: _key, text: _text, ...rest } = event;
  return rest;
}

export function scrollDirection(text: string | undefined): string {
  return text !== undefined && SCROLL_DIRECTIONS.includes(text) ? text : "down";
}

export function recordedSteps(events: readonly TeachRecordingEvent[]): string[] {
  const writer = new StepWriter();
  for (const event of events) {
    if (event.kind === "key") writer.key(event);
    else if (event.kind === "pointer") writer.pointer(event);
    else if (event.kind === "clipboard") writer.paste(event);
    else if (event.kind === "scroll") writer.scroll(event);
    else writer.endInput();
  }
  // A recording may stop in the middle of typing or a drag; without this its last step would be
  // lost.
  writer.endInput();
  return writer.steps;
}

/** Typing and dragging take many events: their step is written once they are over. */
class StepWriter {
  readonly steps: string[] = [];
  /**
   * At most one of these three is pending at a time: each kind of input writes out the others
   * before it begins, which keeps the steps in the order of the events.
   */
  private typed = "";
  private typedSecret = false;
  private drag: { button: string; from: Point; to: Point } | undefined;

  key({ key, sensitive }: TeachRecordingEvent): void {
    // Comes before the look at `key`, since a sanitized event no longer has one.
    if (sensitive) {
      this.endDrag();
      this.endText();
      // A flag, not a count: several such keys in a row become one step that doesn't tell how many
      // there were.
      this.typedSecret = true;
    } else if (key) {
      this.endDrag();
      // One character is text to collect; longer names such as `Enter` are keys of their own.
      if (key.length === 1) {
        this.endSecret();
        this.typed += key;
      } else {
        this.endTyping();
        this.steps.push(`Press key: ${key}.`);
      }
    }
  }

  pointer({ type: action = "click", button = "left", x = 0, y = 0 }: TeachRecordingEvent): void {
    this.endTyping();
    const point = { x, y };
    // While a button is held, movements just shift the end point. Without a press before them,
    // `move` and `up` become steps of their own.
    if (this.drag && (action === "move" || action === "up")) {
      this.drag.to = point;
      if (action === "up") this.endDrag();
      return;
    }
    // A second press without a release first writes out the drag that was open.
    this.endDrag();
    if (action === "down") this.drag = { button, from: point, to: point };
    else if (action === "move") this.steps.push(`Move pointer to ${written(point)}.`);
    else this.steps.push(`${verbOf(action)} ${button} button at ${written(point)}.`);
  }

  paste({ text = "", sensitive }: TeachRecordingEvent): void {
    this.endInput();
    const pasted = sensitive ? REDACTED : withoutSecrets(text);
    // Empty text adds no step, though it has still ended any typing or drag.
    if (pasted) this.steps.push(`Paste or type: ${pasted}.`);
  }

  scroll({ type, text, x, y }: TeachRecordingEvent): void {
    this.endInput();
    const count = text === undefined ? DEFAULT_SCROLL_COUNT : Number(text);
    // No text means 3 times. `1` and text that is no number leave the count out, which reads as a
    // single scroll.
    const times = Number.isFinite(count) && count > 1 ? ` ${count} times` : "";
    const place = x !== undefined && y !== undefined ? ` at ${written({ x, y })}` : "";
    this.steps.push(`Scroll ${scrollDirection(type)}${times}${place}.`);
  }

  endInput(): void {
    this.endTyping();
    this.endDrag();
  }

  private endTyping(): void {
    this.endText();
    this.endSecret();
  }

  private endText(): void {
    // The text is checked as a whole, because keys arrive singly: `my Password` shows its word
    // just once it is complete, and then all of it is replaced.
    if (this.typed) this.steps.push(`Type ${JSON.stringify(withoutSecrets(this.typed))}.`);
    this.typed = "";
  }

  private endSecret(): void {
    if (this.typedSecret) this.steps.push(`Type ${JSON.stringify(REDACTED)}.`);
    this.typedSecret = false;
  }

  private endDrag(): void {
    if (!this.drag) return;
    const { button, from, to } = this.drag;
    // Measures straight from the press to the last point, not along the path, so a drag that
    // returns to its start is written as a click.
    const isDrag = Math.hypot(to.x - from.x, to.y - from.y) >= MIN_DRAG_DISTANCE;
    this.steps.push(
      isDrag
        ? `Drag ${button} button from ${written(from)} to ${written(to)}.`
        : `Click ${button} button at ${written(from)}.`,
    );
    this.drag = undefined;
  }
}

const withoutSecrets = (text: string) => (SENSITIVE_WORD.test(text) ? REDACTED : text);
const written = ({ x, y }: Point) => `(${x}, ${y})`;

function verbOf(action: string): string {
  if (action === "click") return "Click";
  // Other actions, such as `double-click`, go into the step as they are.
  return action === "up" ? "Release" : action;
}
