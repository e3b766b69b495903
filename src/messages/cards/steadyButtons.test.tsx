import { act, fireEvent, render, screen } from "@testing-library/react-native";
import { type PointerEvent, View } from "react-native";
import { activateUiLocale } from "@/i18n/activeLocale";
import type { BlockOf } from "../bubble/bubbleRules";
import { AskActions } from "./AskActions";
import { aroundCards } from "./oneAnswer";

jest.mock("@expo/vector-icons/Ionicons", () => "Icon");
jest.useFakeTimers();
beforeAll(() => activateUiLocale("en"));
beforeEach(() => jest.advanceTimersByTime(1_000));

const approval: BlockOf<"ask"> = {
  kind: "ask",
  text: "Send the newsletter?",
  approvalEffectId: "e1",
  actions: ["deny", "always", "allow"].map((id) => ({ id, label: id })),
};

/** As if all of it was in sight. */
const allSeen = { isInSight: () => true, readOn: () => false };

function show(ask = approval, words = allSeen) {
  const onAnswer = jest.fn(async (_: string) => {});
  const card = (asked: BlockOf<"ask">) => (
    <AskActions
      messageId="m1"
      ask={asked}
      accessibility={{}}
      words={{ current: words }}
      onAnswer={onAnswer}
    />
  );
  const { rerender } = render(card(ask));
  const place = { top: 400 };
  const [buttons] = screen.UNSAFE_getAllByType(View);
  Object.assign(buttons?.instance ?? {}, {
    measureInWindow: (tell: (...box: number[]) => void) => tell(0, place.top, 300, 44),
  });
  return {
    place,
    change: (more: object) => rerender(card({ ...ask, ...more })),
    wait: (time: number) => act(() => jest.advanceTimersByTime(time)),
    press: async (name: string) => {
      await act(async () => fireEvent.press(screen.getByRole("button", { name })));
      return onAnswer.mock.calls.splice(0).map(([answer]) => answer);
    },
  };
}

test("a second tap on what stood there before gives no leave, but “Deny” counts at once", async () => {
  const { press, wait, change } = show();
  expect(await press("Allow once")).toEqual([]);
  expect(await press("Deny")).toEqual(["deny"]);
  wait(1_200);
  expect(await press("Allow once")).toEqual(["allow"]);
  change({ detail: "To 214 people" });
  expect(await press("Allow once")).toEqual([]);
  wait(1_200);
  expect(await press("Always allow this tool")).toEqual(["always"]);
});

test("buttons that have just moved give no leave, also before anybody has seen it", async () => {
  const { press, wait, place } = show();
  wait(1_200);
  place.top -= 54;
  expect(await press("Always allow this tool")).toEqual([]);
  expect(await press("Deny")).toEqual(["deny"]);
  wait(600);
  expect(await press("Allow once")).toEqual([]);
  wait(300);
  expect(await press("Allow once")).toEqual(["allow"]);
});

test("a yes shows the words that were not in sight yet, each of them for a while", async () => {
  let pages = 3;
  const words = { isInSight: () => true, readOn: () => --pages > 0 };
  const { press, wait } = show(approval, words);
  for (const page of [2, 1]) {
    wait(1_000);
    expect(await press("Allow once")).toEqual([]);
    expect(await press("Allow once")).toEqual([]);
    expect(pages).toBe(page);
  }
  wait(1_000);
  expect(await press("Allow once")).toEqual(["allow"]);
});

const choice = (id: string): BlockOf<"ask"> => ({
  kind: "ask",
  text: "When?",
  actions: [{ id, label: id }],
});
const touch = (pageY: number) =>
  aroundCards.onPointerDown?.({ nativeEvent: { pageX: 100, pageY } } as PointerEvent);

test("who taps on answers one question, and who pauses or presses elsewhere the next", async () => {
  const onAnswer = jest.fn(async (_: string) => {});
  const props = { messageId: "m1", accessibility: {}, words: { current: allSeen }, onAnswer };
  render(
    <>
      <AskActions {...props} ask={choice("now")} />
      <AskActions {...props} ask={choice("later")} />
    </>,
  );
  for (const [pause, place, name, answers] of [
    [0, 700, "now", 1],
    [600, 705, "later", 0],
    [600, 695, "later", 0],
    [600, 300, "later", 1],
    [600, 300, "now", 0],
    [1_000, 300, "now", 1],
  ] as const) {
    act(() => jest.advanceTimersByTime(pause));
    touch(place);
    await act(async () => fireEvent.press(screen.getByRole("button", { name })));
    expect(onAnswer.mock.calls.splice(0)).toHaveLength(answers);
  }
});

test("a double press on an answer is none to the next question, not even a refusal", async () => {
  const first = show(choice("now"));
  expect(await first.press("now")).toEqual(["now"]);
  screen.unmount();
  const next = show();
  for (const pause of [600, 600, 1_000]) {
    expect(await next.press("Deny")).toEqual([]);
    next.wait(pause);
  }
  expect(await next.press("Deny")).toEqual(["deny"]);
});

test("the buttons stand where they always do, whatever the order of the server", () => {
  show();
  const names = screen.getAllByRole("button").map((button) => button.findByType("Text" as never));
  expect(names.map(({ props }) => props.children)).toEqual([
    "Allow once",
    "Deny",
    "Always allow this tool",
  ]);
});

test("other questions are answered at once", async () => {
  const { press } = show({ kind: "ask", text: "When?", actions: [{ id: "now", label: "Now" }] });
  expect(await press("Now")).toEqual(["now"]);
});
