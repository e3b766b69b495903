/**
 * Brings keys into the page that shows a computer's screen. The page takes a moment to be ready for
 * them, and what is typed until then waits here.
 */
import type { KeyboardCommand } from "./keyboardCommands";

/** Runs before the page does: the app's own keyboard types here. */
export const NATIVE_COMPUTER_KEYBOARD_BOOT = "window.__tuviNativeKeys = true; true;";

const COMPUTER_KEYBOARD_READY_MESSAGE = "tuvi-computer-keyboard-ready";
const readyMessage = (session: string) => `${COMPUTER_KEYBOARD_READY_MESSAGE}:${session}`;

export const isComputerKeyboardReadyMessage = (data: string, session: string) =>
  data === readyMessage(session);

/** Whatever was typed, it can end neither the script's element nor its line. */
const literal = (value: unknown) =>
  JSON.stringify(value)
    .replace(/</g, "\\u003c")
    .replace(/\u2028/g, "\\u2028")
    .replace(/\u2029/g, "\\u2029");

export const computerKeyboardScript = (command: KeyboardCommand) =>
  `window.tuviComputerKeyboard && window.tuviComputerKeyboard.run(${literal(command)}); true;`;

/** Tells as soon as the page takes keys, and gives up after half a minute. */
export const computerKeyboardReadyProbe = (session: string) => `(function () {
  var left = 300;
  (function look() {
    var keyboard = window.tuviComputerKeyboard;
    var channel = window.ReactNativeWebView;
    if (keyboard && typeof keyboard.run === "function" && channel) {
      channel.postMessage(${literal(readyMessage(session))});
    } else if (--left > 0) setTimeout(look, 100);
  })();
})(); true;`;

export type ComputerKeyboardBridge = ReturnType<typeof createComputerKeyboardBridge>;

export function createComputerKeyboardBridge() {
  let isReady = false;
  let waiting: KeyboardCommand[] = [];
  return {
    isReady: () => isReady,
    /** Gives what may be typed now. */
    push(command: KeyboardCommand): KeyboardCommand[] {
      if (isReady) return [command];
      waiting.push(command);
      return [];
    },
    /** Gives what was typed before. */
    ready(): KeyboardCommand[] {
      isReady = true;
      const typed = waiting;
      waiting = [];
      return typed;
    },
  };
}
