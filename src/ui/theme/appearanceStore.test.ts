import { colorScheme } from "@/platform/colorScheme";
import { secureStorage } from "@/platform/secureStorage";
import { UI_APPEARANCE_STORAGE_KEY } from "../tokens/appearance";
import {
  getCachedAppearancePreference,
  loadAppearancePreference,
  mobileTokens,
  resolveMobileAppearance,
  setAppearancePreference,
  subscribeAppearance,
} from "./appearanceStore";

test.each([
  ["light", "light"],
  ["Dark", "system"],
  ["", "system"],
])("the stored choice %j loads as %s", async (stored, choice) => {
  jest.spyOn(secureStorage, "get").mockResolvedValueOnce(stored);
  expect(await loadAppearancePreference()).toBe(choice);
});

test("a device that names no scheme is dark, and a choice outweighs it", () => {
  expect(resolveMobileAppearance("system", null)).toBe("dark");
  expect(resolveMobileAppearance("system", "light")).toBe("light");
  expect(mobileTokens("light", "dark").background).toBe("#FCFCFC");
});

test("the last choice is the one stored, whichever write ends last", async () => {
  const stored: string[] = [];
  const ends: (() => void)[] = [];
  jest.spyOn(secureStorage, "set").mockImplementation(async (_, value) => {
    await new Promise<void>((resolve) => ends.push(resolve));
    stored.push(value);
  });
  const dark = setAppearancePreference("dark");
  const light = setAppearancePreference("light");
  expect(getCachedAppearancePreference()).toBe("light");
  ends[1]?.();
  await light;
  ends[0]?.();
  await new Promise(setImmediate);
  ends[2]?.();
  await dark;
  expect(stored.at(-1)).toBe("light");
  expect(secureStorage.set).toHaveBeenCalledWith(UI_APPEARANCE_STORAGE_KEY, "light");
});

test("a change of the device is told only while the app follows it", async () => {
  let change = () => {};
  jest.spyOn(secureStorage, "set").mockResolvedValue();
  jest.isolateModules(() => {
    jest.spyOn(colorScheme, "subscribe").mockImplementation((listener) => {
      change = listener;
      return () => {};
    });
  });
  const listener = jest.fn();
  subscribeAppearance(listener);
  await setAppearancePreference("dark");
  listener.mockClear();
  change();
  expect(listener).not.toHaveBeenCalled();
  await setAppearancePreference("system");
  listener.mockClear();
  change();
  expect(listener).toHaveBeenCalledTimes(1);
});
