/*
 * Checks the way from a changed text to what runs in the page. A change is first reduced to
 * backspaces and added text, then turned into commands. The bridge holds these until the page is
 * ready, and each one travels as a script. The generated scripts are really executed here, against
 * a plain object that takes the place of `window`.
 */
import {
  computerKeyboardReadyProbe,
  computerKeyboardScript,
  createComputerKeyboardBridge,
  isComputerKeyboardReadyMessage,
} from "./keyboardBridge";
import {
  commandsForKeyboardChange,
  computerKeyboardChanges,
  type KeyboardCommand,
} from "./keyboardCommands";

const text = (text: string): KeyboardCommand => ({ type: "text", text });
const backspace = (count: number): KeyboardCommand => ({ type: "backspace", count });

// The columns are the name, the text before, the text after, whether Control is latched, and the
// expected commands.
test.each<[string, string, string, boolean, KeyboardCommand[]]>([
  ["typed letters", "", "ab", false, [text("ab")]],
  ["a deleted emoji", "a🚀", "a", false, [backspace(1)]],
  ["a word that the keyboard replaces", "teh", "the", false, []],
  ["Control and a letter", "", "c", true, [{ type: "char", text: "c", control: true }]],
  [
    "Control and two letters at once",
    "",
    "xy",
    true,
    [{ type: "char", text: "x", control: true }, text("y")],
  ],
  [
    "Control and three deletions",
    "abc",
    "",
    true,
    [{ type: "key", name: "Backspace", control: true }, backspace(2)],
  ],
  [
    "pasted lines",
    "",
    "a\r\nb\r",
    false,
    [text("a"), { type: "key", name: "Return" }, text("b"), { type: "key", name: "Return" }],
  ],
])("%s", (_, previous, next, control, commands) => {
  // Both steps are chained as the bar chains them. From "abc" to "" there are three backspaces;
  // with Control the first becomes a key command and the other two stay together as a count.
  const change = computerKeyboardChanges(previous, next);
  expect(commandsForKeyboardChange(change, control)).toEqual(commands);
});

test("what is typed before the page is ready arrives in order, once", () => {
  const bridge = createComputerKeyboardBridge();
  // `push` returns what may be sent now, which is nothing until `ready` has been called.
  expect([...bridge.push(text("a")), ...bridge.push(text("b"))]).toEqual([]);
  expect(bridge.ready()).toEqual([text("a"), text("b")]);
  expect(bridge.ready()).toEqual([]);
  expect(bridge.push(text("c"))).toEqual([text("c")]);
});

/** Runs a script as the page would, whose window is `page`. */
const runIn = (page: object, script: string) =>
  new Function("window", "setTimeout", script)(page, setTimeout);

test("no text ends the script that carries it", () => {
  const typed = text("</script>\u2028\u2029\"'`\\");
  const script = computerKeyboardScript(typed);
  expect(script).not.toMatch(/<|\u2028|\u2029/);
  const run = jest.fn();
  runIn({ tuviComputerKeyboard: { run } }, script);
  expect(run).toHaveBeenCalledWith(typed);
  // A page without the keyboard object must not make the script throw.
  runIn({}, script);
});

test("the page says when it takes keys, and for which session", () => {
  // Fake timers come first because `runIn` hands the script whichever `setTimeout` is in place
  // when it is called.
  jest.useFakeTimers();
  const postMessage = jest.fn();
  const page = { ReactNativeWebView: { postMessage }, tuviComputerKeyboard: {} };
  runIn(page, computerKeyboardReadyProbe("7"));
  // The keyboard object exists but has no `run` yet, so the probe keeps looking every 100 ms and
  // stays silent.
  jest.advanceTimersByTime(500);
  expect(postMessage).not.toHaveBeenCalled();
  page.tuviComputerKeyboard = { run() {} };
  // A minute outlasts the probe's 300 looks, and the single message shows that it stops after its
  // first success.
  jest.advanceTimersByTime(60_000);
  jest.useRealTimers();
  expect(postMessage).toHaveBeenCalledTimes(1);
  const [said] = postMessage.mock.calls[0];
  expect(isComputerKeyboardReadyMessage(said, "7")).toBe(true);
  expect(isComputerKeyboardReadyMessage(said, "8")).toBe(false);
});
