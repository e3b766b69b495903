import { type AppActivity, appState } from "@/platform/appState";
import { scriptEngine } from "@/platform/scriptEngine";
import * as timeZone from "@/platform/timeZone";
import { updates } from "@/platform/updates";
import { watchTimeZone } from "./timeZoneChanges";

test("who comes back in another time gets a new start", () => {
  scriptEngine.keepsTimeZone = true;
  let tell: (state: AppActivity) => void = () => {};
  jest.spyOn(appState, "subscribe").mockImplementation((listener) => {
    tell = listener;
    return () => {};
  });
  const zone = jest.spyOn(timeZone, "deviceTimeZone");
  const reload = jest.spyOn(updates, "reload").mockResolvedValue();
  watchTimeZone();
  const comeBackIn = (name: string) => {
    tell("background");
    zone.mockReturnValue(name);
    tell("active");
    return reload.mock.calls.length;
  };
  zone.mockReturnValue("Europe/Berlin");
  expect(["Europe/Berlin", "Europe/Paris", "Asia/Tokyo"].map(comeBackIn)).toEqual([0, 0, 1]);
});
