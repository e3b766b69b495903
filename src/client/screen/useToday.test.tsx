import { act, renderHook } from "@testing-library/react-native";
import { appState } from "@/platform/appState";
import { useToday } from "./useToday";

test("the day changes at midnight, and for whoever comes back after a night", () => {
  jest.useFakeTimers({ now: new Date(2026, 0, 1, 23, 59) });
  const subscribe = jest.spyOn(appState, "subscribe").mockReturnValue(() => {});
  const { result, unmount } = renderHook(useToday);
  expect(result.current).toBe(new Date(2026, 0, 1).getTime());
  act(() => jest.advanceTimersByTime(60_000));
  expect(result.current).toBe(new Date(2026, 0, 2).getTime());

  // The phone sleeps, and its timers with it.
  jest.setSystemTime(new Date(2026, 0, 3, 8));
  act(() => subscribe.mock.calls[0]?.[0]("active"));
  expect(result.current).toBe(new Date(2026, 0, 3).getTime());
  unmount();
});
