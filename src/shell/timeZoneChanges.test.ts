import { type AppActivity, appState } from "@/platform/appState";
import { scriptEngine } from "@/platform/scriptEngine";
import * as timeZone from "@/platform/timeZone";
import { updates } from "@/platform/updates";
import { unsavedScreens } from "@/ui/navigation/unsavedScreens";
import { watchTimeZone } from "./timeZoneChanges";

test("who comes back in another time gets a new start, but for what it would lose", async () => {
  jest.useFakeTimers();
  scriptEngine.keepsTimeZone = true;
  let tell: (state: AppActivity) => void = () => {};
  jest.spyOn(appState, "subscribe").mockImplementation((listener) => {
    tell = listener;
    return () => {};
  });
  const zone = jest.spyOn(timeZone, "deviceTimeZone");
  const reload = jest.spyOn(updates, "reload").mockResolvedValue();
  watchTimeZone();
  const comeBackIn = async (name: string) => {
    tell("background");
    zone.mockReturnValue(name);
    tell("active");
    await jest.advanceTimersByTimeAsync(1000);
    return reload.mock.calls.length;
  };
  zone.mockReturnValue("Europe/Berlin");
  expect(await comeBackIn("Europe/Berlin")).toBe(0);
  expect(await comeBackIn("Europe/Paris")).toBe(0);
  const form = {};
  unsavedScreens.add(form);
  expect(await comeBackIn("Asia/Tokyo")).toBe(0);
  unsavedScreens.delete(form);
  expect(await comeBackIn("Asia/Tokyo")).toBe(1);
});
