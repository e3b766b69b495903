/*
 * Mounts the keyboard bar, plays phone input events into its unseen text field and compares the
 * commands handed to `onCommand`. The `typed` helper serves the cases whose result is a list of
 * commands, while the last two tests render the bar themselves because they change `active` or
 * call the keyboard's hidden callback. The locale is set before any render, since field and
 * buttons are found by their English labels.
 */
import { act, fireEvent, render, screen } from "@testing-library/react-native";
import { activateUiLocale } from "@/i18n/activeLocale";
import { keyboard } from "@/platform/keyboard";
import { ComputerKeyboardBar } from "./ComputerKeyboardBar";

jest.mock("react-native-safe-area-context", () => ({ useSafeAreaInsets: () => ({ bottom: 0 }) }));

beforeAll(() => activateUiLocale("en"));

type Event = [what: "text" | "key", value: string];

/**
 * The buttons in `more` are pressed before the first field event, so a latched Control is already
 * set when text arrives.
 */
function typed(events: Event[], more: string[] = []) {
  const onCommand = jest.fn();
  render(<ComputerKeyboardBar active onCommand={onCommand} />);
  const field = screen.getByLabelText("Computer keyboard");
  for (const name of more) fireEvent.press(screen.getByLabelText(name));
  for (const [what, value] of events) {
    if (what === "text") fireEvent.changeText(field, value);
    else fireEvent(field, "keyPress", { nativeEvent: { key: value } });
  }
  return onCommand.mock.calls.map(([command]) => command);
}

const a = { type: "text", text: "a" };
const backspace = { type: "backspace", count: 1 };

test.each<[string, Event[], object[]]>([
  [
    "the text",
    [
      ["text", "a"],
      ["text", ""],
      ["key", "Backspace"],
    ],
    [a, backspace],
  ],
  [
    "the key",
    [
      ["text", "a"],
      ["key", "Backspace"],
      ["text", ""],
    ],
    [a, backspace],
  ],
  ["the key alone, in an empty field", [["key", "Backspace"]], [backspace]],
])("one Backspace deletes once when it is told by %s", (_, events, commands) => {
  // The events follow one another without a wait, so both reports of one Backspace fall within the
  // field's 50 ms window.
  expect(typed(events)).toEqual(commands);
});

test("Control counts for one key", () => {
  // Tab uses up the latch, so Left and the later letter come without `control`.
  expect(typed([["text", "c"]], ["Control", "Tab", "Left"])).toEqual([
    { type: "key", name: "Tab", control: true },
    { type: "key", name: "ArrowLeft" },
    { type: "text", text: "c" },
  ]);
});

test("nothing is typed while the screen is being given back", () => {
  const onCommand = jest.fn();
  const { rerender } = render(<ComputerKeyboardBar active onCommand={onCommand} />);
  act(() => rerender(<ComputerKeyboardBar active={false} onCommand={onCommand} />));
  fireEvent.changeText(screen.getByLabelText("Computer keyboard"), "a");
  fireEvent.press(screen.getByLabelText("Escape"));
  expect(onCommand).not.toHaveBeenCalled();
});

test("a keyboard that was closed by the back gesture can be opened again", () => {
  const onHidden = jest.spyOn(keyboard, "onHidden");
  render(<ComputerKeyboardBar active onCommand={() => {}} />);
  fireEvent(screen.getByLabelText("Computer keyboard"), "focus");
  // The lookup throws when no such label exists, so it is an assertion by itself.
  screen.getByLabelText("Hide keyboard");
  act(() => onHidden.mock.lastCall?.[0]());
  screen.getByLabelText("Show keyboard");
});
