import { clearSessionToken, saveSessionToken } from "@/client/session/sessionToken";
import { type ChildMode, enterChildMode, leaveChildMode } from "@/kids/childMode";
import { appInfo } from "@/platform/appInfo";
import { type AppActivity, appState } from "@/platform/appState";
import { dialogs } from "@/platform/dialogs";
import { links } from "@/platform/links";
import { updates } from "@/platform/updates";
import {
  applyRequiredUpdate,
  clientBuildHeaders,
  noteClientUpdateRequired,
  watchForegroundUpdates,
} from "./clientUpdates";

const MINUTE = 60_000;

beforeEach(() => {
  updates.enabled = true;
  updates.createdAt = new Date("2026-03-05T07:08:09.123Z");
});

test("requests name the build by the time it was made, where a newer one can be had", () => {
  expect(clientBuildHeaders()).toEqual({ "x-tuvi-client-build": "mobile/20260305070809" });
  updates.enabled = false;
  appInfo.builtAt = new Date("2026-03-05T06:00Z");
  expect(clientBuildHeaders()).toEqual({});
  process.env.EXPO_PUBLIC_DOWNLOAD_URL = "https://download.test";
  expect(clientBuildHeaders()).toEqual({ "x-tuvi-client-build": "mobile/20260305060000" });
  delete process.env.EXPO_PUBLIC_DOWNLOAD_URL;
});

test("coming back looks for an update at most every fifteen minutes", () => {
  let tell: (state: AppActivity) => void = () => {};
  jest.spyOn(appState, "subscribe").mockImplementation((listener) => {
    tell = listener;
    return () => {};
  });
  const check = jest.spyOn(updates, "check").mockResolvedValue(false);
  let time = 0;
  watchForegroundUpdates(() => time);
  const comeBackAt = (minutes: number) => {
    time = minutes * MINUTE;
    tell("background");
    tell("active");
    return check.mock.calls.length;
  };
  expect([10, 16, 30, 31].map(comeBackAt)).toEqual([0, 1, 1, 2]);
  time = 60 * MINUTE;
  tell("active");
  expect(check).toHaveBeenCalledTimes(2);
});

test("a server that insists is answered with one question, and the package as last resort", async () => {
  const alert = jest.spyOn(dialogs, "alert").mockImplementation();
  const open = jest.spyOn(links, "open").mockResolvedValue();
  jest.spyOn(updates, "check").mockRejectedValue(new Error("offline"));
  noteClientUpdateRequired();
  noteClientUpdateRequired();
  expect(alert).toHaveBeenCalledTimes(1);
  await alert.mock.calls[0]?.[2]?.[0]?.onPress?.();
  expect(open).toHaveBeenCalledWith(expect.stringContaining(".apk"));
  noteClientUpdateRequired();
  expect(alert).toHaveBeenCalledTimes(2);
});

test("an update that was asked for ends no child's session on the parent's phone", async () => {
  jest.spyOn(updates, "check").mockResolvedValue(true);
  jest.spyOn(updates, "fetch").mockResolvedValue();
  const reload = jest.spyOn(updates, "reload").mockResolvedValue();
  await enterChildMode({ profile: { id: "child" } } as ChildMode, () => true);
  await saveSessionToken("token");
  await applyRequiredUpdate();
  expect(reload).not.toHaveBeenCalled();
  await clearSessionToken();
  await applyRequiredUpdate();
  expect(reload).toHaveBeenCalledTimes(1);
  leaveChildMode();
});
