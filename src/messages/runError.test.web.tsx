import { act, fireEvent, render, screen } from "@testing-library/react";
import { setHostedService } from "@/client/server/hostedService";
import { activateUiLocale } from "@/i18n/activeLocale";
import { RunErrorSheet } from "./runError";

/** Its font is a file that only the bundler knows. */
jest.mock("@expo/vector-icons/Ionicons", () => () => null);
jest.mock("react-native-safe-area-context", () => ({
  useSafeAreaInsets: () => ({ top: 0, bottom: 0, left: 0, right: 0 }),
}));

const details = "402: Monthly limit. Resets at 2026-02-01";
const sheet = (text: string | null) => <RunErrorSheet details={text} close={() => {}} />;
const openDetails = () =>
  fireEvent.click(screen.getByRole("button", { name: "Technical details" }));

beforeEach(() => {
  activateUiLocale("en");
  setHostedService(false);
  jest.useFakeTimers({ now: Date.UTC(2026, 0, 31, 23, 59) });
});
afterEach(() => jest.useRealTimers());

test("a limit that resets while the sheet is open is judged again", () => {
  render(sheet(details));
  openDetails();
  expect(screen.getByText("Resets")).toBeTruthy();
  act(() => jest.advanceTimersByTime(60_000));
  expect(screen.queryByText("Resets")).toBeNull();
  expect(screen.getByText("402")).toBeTruthy();
});

test("another error begins without its details, and no error shows nothing", () => {
  const { rerender, baseElement } = render(sheet(details));
  openDetails();
  rerender(sheet("503: Overloaded"));
  expect(screen.queryByText("Provider message")).toBeNull();
  openDetails();
  expect(screen.getByText("Overloaded")).toBeTruthy();
  rerender(sheet(""));
  expect(baseElement.textContent).toBe("");
});
