import { clearSessionToken, saveSessionToken } from "@/client/session/sessionToken";
import { registerSettingsSheet } from "@/ui/navigation/settingsSheet";
import { systemPath } from "./systemPath";

jest.mock("expo-router", () => ({}));

const openChat = jest.fn();
const redirect = (path: string, initial: boolean) => systemPath({ path, initial }, openChat);

beforeEach(() => saveSessionToken("ana"));

test.each([
  ["a pairing link", "tuvi://kids/pair?code=123456", "/kids-pair?code=123456"],
  ["a pairing path in capitals", "/KIDS/PAIR?code=1", "/kids-pair?code=1"],
  ["something shared", "tuvi://expo-sharing", "/share"],
  ["a screen", "tuvi://vault", "/vault"],
])("%s opens its screen", async (_, path, opened) => {
  expect(await redirect(path, false)).toBe(opened);
});

test("a chat opens the app, and opens once in an app that runs", async () => {
  const link = "tuvi://thread?botId=b1&name=%23general";
  expect(await redirect(link, true)).toBe("/thread?botId=b1&name=%23general");
  expect(openChat).not.toHaveBeenCalled();
  expect(await redirect(link, false)).toBeNull();
  const params = { botId: "b1", name: "#general" };
  expect(openChat).toHaveBeenCalledWith({ pathname: "/thread", params });
});

test.each([
  ["with a session", "tuvi://sign-in?cookie=better-auth.session_token%3Dsecret"],
  ["with a session, as a path", "/account?cookie=better-auth.session_token%3Dsecret"],
  ["with a failure", "tuvi://account?error=access_denied"],
])("the end of a sign-in elsewhere opens nothing: %s", async (_, path) => {
  expect(await redirect(path, true)).toBeNull();
});

test("a link closes the settings unless it leads to one of them", async () => {
  const close = jest.fn();
  registerSettingsSheet(close);
  await redirect("tuvi://vault", false);
  expect(close).not.toHaveBeenCalled();
  await redirect("tuvi://thread?botId=b1", false);
  expect(close).toHaveBeenCalledTimes(1);
});

test("without a session, a link leads no further than the sign-in", async () => {
  await clearSessionToken();
  for (const isStart of [true, false]) {
    expect(await redirect("tuvi://thread?botId=b1", isStart)).toBeNull();
    expect(await redirect("tuvi://kids/pair?code=1", isStart)).toBe("/kids-pair?code=1");
  }
});
