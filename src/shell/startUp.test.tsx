import { act, renderHook } from "@testing-library/react-native";
import { isChildSessionActive } from "@/client/session/childSession";
import { secureStorage } from "@/platform/secureStorage";
import * as splitPane from "@/ui/layout/splitPane";
import { useStartUp } from "./startUp";

test("nothing shows before it is known whether a child has had the device, whatever else fails", async () => {
  const stored = { "tuvi.session_token": "token" } as Record<string, string>;
  let tell: (lock: string) => void = () => {};
  const lock = new Promise<string>((resolve) => {
    tell = resolve;
  });
  jest
    .spyOn(secureStorage, "get")
    .mockImplementation(async (key) => (key === "tuvi.family_lock" ? lock : (stored[key] ?? null)));
  jest.spyOn(splitPane, "loadInboxWidth").mockRejectedValue(new Error("locked"));
  const { result } = await renderHook(useStartUp);
  await act(() => new Promise((resolve) => setTimeout(resolve, 50)));
  expect(result.current).toBe(false);
  await act(async () => tell("child"));
  expect(result.current).toBe(true);
  expect(isChildSessionActive()).toBe(true);
});
