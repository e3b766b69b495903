/** How keys and pointer reach a bot's screen, and which of them a recording keeps. */
import type { Environment } from "../service/environment";

interface Size {
  width: number;
  height: number;
}

interface ViewRectangle extends Size {
  left: number;
  top: number;
}

export const DEFAULT_TEACH_RECORDING_TTL_MS = 600_000;
export const DEFAULT_COMPUTER_SCREEN: Size = { width: 1280, height: 800 };
export const BOAT_COMPUTER_SCREEN: Size = { width: 1920, height: 1080 };

const MIN_RECORDING_TTL_MS = 1000;

/** From the names that browsers give keys to those that the remote screen knows. */
const REMOTE_KEYS = new Map([
  ["Enter", "Return"],
  ["Tab", "Tab"],
  ["Backspace", "BackSpace"],
  ["Escape", "Escape"],
  ["Delete", "Delete"],
  ["Home", "Home"],
  ["End", "End"],
  ["ArrowLeft", "Left"],
  ["ArrowRight", "Right"],
  ["ArrowUp", "Up"],
  ["ArrowDown", "Down"],
]);

export function teachRecordingTtlMs(environment: Environment = process.env): number {
  const ttl = Number(environment.TEACH_RECORDING_TTL_MS);
  const isUsable = Number.isFinite(ttl) && ttl >= MIN_RECORDING_TTL_MS;
  return isUsable ? ttl : DEFAULT_TEACH_RECORDING_TTL_MS;
}

/** Nothing for keys that a recording leaves out, shortcuts among them. */
export function teachCaptureKey(
  key: string,
  modifiers: { metaKey?: boolean; ctrlKey?: boolean; altKey?: boolean } = {},
): string | undefined {
  const isShortcut = modifiers.metaKey || modifiers.ctrlKey || modifiers.altKey;
  return !isShortcut && (key.length === 1 || REMOTE_KEYS.has(key)) ? key : undefined;
}

/** A character goes as text, so that the remote keyboard's layout doesn't change it. */
export function computerInputForDomKey(
  key: string,
): { kind: "clipboard"; text: string } | { kind: "key"; key: string } {
  return key.length === 1
    ? { kind: "clipboard", text: key }
    : { kind: "key", key: REMOTE_KEYS.get(key) ?? key };
}

export const computerScreenSize = (sandboxKind: string): Size =>
  sandboxKind === "boat" ? BOAT_COMPUTER_SCREEN : DEFAULT_COMPUTER_SCREEN;

/** From a place on the page to the remote screen, which is shown whole, between two bars. */
export function mapTeachPointer(
  pageX: number,
  pageY: number,
  view: ViewRectangle,
  screen: Size,
): { x: number; y: number } {
  const width = view.width || 1;
  const height = view.height || 1;
  const scale = Math.min(width / screen.width, height / screen.height) || 1;
  const onScreen = (offset: number, viewLength: number, length: number) => {
    const bar = (viewLength - length * scale) / 2;
    return Math.min(Math.max(Math.round((offset - bar) / scale), 0), length - 1);
  };
  return {
    x: onScreen(pageX - view.left, width, screen.width),
    y: onScreen(pageY - view.top, height, screen.height),
  };
}
