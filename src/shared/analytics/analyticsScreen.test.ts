/*
 * Checks a table of paths against the screen name that analyticsScreen gives, including nested,
 * trailing-slash and query-string paths that must give undefined.
 */
import { analyticsScreen } from "./analyticsScreen";

test.each([
  ["/", "home"],
  ["/app/artifacts/x", "artifacts"],
  ["/app/artifacts/x/y", undefined],
  ["/app/artifacts/", undefined],
  ["/app/board", "board"],
  ["/app/some-bot", "chat"],
  ["/app/g/abc", "chat"],
  ["/app/g/abc/def", undefined],
  ["/account", "settings"],
  ["/about", undefined],
  ["/thread?botId=1", undefined],
])("%s is counted as %s", (path, screen) => {
  expect(analyticsScreen(path)).toBe(screen);
});
