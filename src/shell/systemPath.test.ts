import { registerSettingsSheet } from "@/ui/navigation/settingsSheet";
import { redirectSystemPath } from "./systemPath";

test.each([
  ["a pairing link", "tuvi://kids/pair?code=123456", "/kids-pair?code=123456", true],
  ["a pairing path in capitals", "/KIDS/PAIR?code=1", "/kids-pair?code=1", true],
  ["something shared", "tuvi://expo-sharing", "/share", true],
  ["a chat", "tuvi://thread?botId=b1", "tuvi://thread?botId=b1", true],
  ["a setting", "tuvi://vault", "tuvi://vault", false],
])("%s opens its screen, and closes the settings unless it is one of them", (...row) => {
  const [, path, opened, closes] = row;
  const close = jest.fn();
  const unregister = registerSettingsSheet(close);
  expect(redirectSystemPath({ path, initial: false })).toBe(opened);
  expect(close).toHaveBeenCalledTimes(closes ? 1 : 0);
  unregister();
});
