import { registerSettingsSheet } from "@/ui/navigation/settingsSheet";
import { redirectSystemPath } from "./systemPath";

test.each([
  ["a pairing link", "tuvi://kids/pair?code=123456", "/kids-pair?code=123456"],
  ["a pairing path in capitals", "/KIDS/PAIR?code=1", "/kids-pair?code=1"],
  ["something shared", "tuvi://expo-sharing", "/share"],
  ["a chat", "tuvi://thread?botId=b1", "tuvi://thread?botId=b1"],
])("%s opens its screen", (_, path, opened) => {
  expect(redirectSystemPath({ path, initial: false })).toBe(opened);
});

test.each([
  ["with a session", "tuvi://sign-in?cookie=better-auth.session_token%3Dsecret"],
  ["with a session, as a path", "/account?cookie=better-auth.session_token%3Dsecret"],
  ["with a failure", "tuvi://account?error=access_denied"],
])("the end of a sign-in elsewhere opens nothing: %s", (_, path) => {
  expect(redirectSystemPath({ path, initial: true })).toBeNull();
});

test("a link closes the settings unless it leads to one of them", () => {
  const close = jest.fn();
  registerSettingsSheet(close);
  redirectSystemPath({ path: "tuvi://vault", initial: false });
  expect(close).not.toHaveBeenCalled();
  redirectSystemPath({ path: "tuvi://thread?botId=b1", initial: false });
  expect(close).toHaveBeenCalledTimes(1);
});
