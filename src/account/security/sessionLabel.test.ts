import { sessionLabel } from "./sessionLabel";

const WEBKIT = "AppleWebKit/537.36 (KHTML, like Gecko)";

test.each([
  [`(Windows NT 10.0) ${WEBKIT} Chrome/120.0 Safari/537.36 Edg/120.0`, "Edge · Windows"],
  [`(Linux; Android 14) ${WEBKIT} Chrome/120.0 Mobile Safari/537.36`, "Chrome · Android"],
  ["(iPhone; CPU iPhone OS 17_0 like Mac OS X) Version/17.0 Safari/604.1", "Safari · iOS"],
  ["okhttp/4.12.0", "Tuvi"],
  ["curl/8.0", null],
  [null, null],
])("%s is %s", (userAgent, label) => {
  expect(sessionLabel(userAgent)).toBe(label);
});
