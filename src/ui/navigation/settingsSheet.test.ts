/*
 * Checks how a link is reduced to the name of its screen and looked up among the settings, and how
 * the sheet that is mounted lends its closer to the rest of the app. That closer is a single
 * module variable, so the last registration wins.
 */
import {
  closeSettingsSheet,
  isSettingsLink,
  linkScreen,
  registerSettingsSheet,
  settingsSheetCloser,
} from "./settingsSheet";

test.each([
  ["tuvi://vault?spaceId=1", "vault", true],
  ["///vault", "vault", true],
  ["/thread", "thread", false],
  ["tuvi://thread/x", "thread", false],
  ["/model-picker", "model-picker", false],
  ["/", "", false],
])("%s leads to the screen %j", (link, screen, isSettings) => {
  expect(linkScreen(link)).toBe(screen);
  expect(isSettingsLink(link)).toBe(isSettings);
});

test("an older sheet that goes late leaves the newer one its closer", () => {
  const close = jest.fn();
  const unregisterOld = registerSettingsSheet(() => {});
  const unregister = registerSettingsSheet(close);
  // The old closer is no longer the registered one, so this leaves `close` in place.
  unregisterOld();
  closeSettingsSheet();
  expect(close).toHaveBeenCalledTimes(1);
  unregister();
  closeSettingsSheet();
  expect(close).toHaveBeenCalledTimes(1);
});

test("a sheet with nothing beneath it gives way to the home screen", () => {
  const navigation = { canGoBack: () => false, goBack: jest.fn(), dispatch: jest.fn() };
  // The factory returns the closer, hence the second call.
  settingsSheetCloser(navigation)();
  expect(navigation.goBack).not.toHaveBeenCalled();
  expect(navigation.dispatch).toHaveBeenCalledWith({ type: "REPLACE", payload: { name: "index" } });
});
