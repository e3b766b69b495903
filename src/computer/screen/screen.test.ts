/*
 * Covers the plain functions behind the screen view: comparing, keeping and renewing addresses,
 * making them reachable from the phone, and judging what a page says and whether it answers. Most
 * cases are table rows made of a name, the inputs and the expected result. Clock, network and
 * waiting are passed in or faked, so nothing here really waits.
 */
import { fromScreenPage, screenPageState, screenPageStatus } from "./screenPage";
import {
  embeddableScreenUrl,
  nextLoadedScreenUrl,
  readScreenUrl,
  retainScreenSource,
  screenRenewReadAt,
  screenStreamKey,
} from "./screenUrl";

const MINUTE = 60_000;
/**
 * A fixed present, handed to `retainScreenSource` in place of the clock so that the minutes in the
 * rows are exact.
 */
const NOW = 1_800_000_000_000;
/**
 * Builds a proxied address whose path carries the mode and the time at which it ends, `expiresIn`
 * minutes after `NOW`.
 */
const page = (mode: string, expiresIn: number, more = "") =>
  `https://x.test/novnc/session/${mode}/${NOW + expiresIn * MINUTE}.abc/vnc.html${more}`;

// The last column says whether both addresses mean the same stream. Expiry, fragment and the other
// query parameters may differ, but control against view may not, nor may a missing `view_only`.
test.each([
  ["another capability", page("control", 1, "?a=1"), page("control", 9, "#b"), true],
  ["another mode", page("control", 1), page("view", 1), false],
  ["another query", "https://x.test/a?view_only=1&b=2", "https://x.test/a?b=3&view_only=1", true],
  ["a page that may be used", "https://x.test/a?view_only=1", "https://x.test/a", false],
])("with %s", (_, one, other, isSame) => {
  expect(screenStreamKey(one) === screenStreamKey(other)).toBe(isSame);
});

// With 20 minutes left the open page stays, with 15 it gives way. A candidate that ends sooner is
// refused even when the open page has only 5 left, but a change of mode wins at once.
test.each([
  ["stays while it lasts", page("view", 20), page("view", 60), "loaded"],
  ["gives way shortly before its end", page("view", 15), page("view", 60), "candidate"],
  ["never gives way to an older one", page("view", 5), page("view", 4), "loaded"],
  ["stays when nobody knows its end", "https://x.test/a", "https://x.test/a?b", "loaded"],
  ["gives way to another screen at once", page("view", 60), page("control", 60), "candidate"],
])("an open page %s", (_, loaded, candidate, kept) => {
  // `kept` names which of the two addresses must come back.
  expect(retainScreenSource(loaded, candidate, NOW)).toBe({ loaded, candidate }[kept]);
});

test("a page is forgotten while it must not show", () => {
  // The last argument says whether the page may show. If not, the result is null even though the
  // address has not changed.
  expect(nextLoadedScreenUrl(page("view", 60), page("view", 60), false)).toBeNull();
  expect(nextLoadedScreenUrl(null, page("view", 60), true)).toBe(page("view", 60));
});

test("an address is read again ten minutes before its end", () => {
  expect(screenRenewReadAt(page("view", 60), 5)).toBe(NOW);
  // An address whose end cannot be read gives back the second argument, and so does null.
  expect(screenRenewReadAt("https://x.test/novnc/session/view/abc.9/", 5)).toBe(5);
  expect(screenRenewReadAt(null, 5)).toBe(5);
});

// The columns are the screen's address, the address of the API and the expected result. A loopback
// host is replaced by the API's host while port, path, query and fragment stay. Plain http is
// refused beside an https API, and an API address that does not parse gives null.
test.each([
  ["http://localhost:1/a?b#c", "http://192.168.1.7:3000", "http://192.168.1.7:1/a?b#c"],
  ["http://127.0.0.1:1/a", "http://localhost:3000", "http://127.0.0.1:1/a"],
  ["http://localhost:1/a", "https://tuvi.test", null],
  ["http://x.test/a", "https://tuvi.test", null],
  ["https://x.test/a", "https://tuvi.test", "https://x.test/a"],
  ["file:///a", "https://tuvi.test", null],
  ["https://x.test/a", "tuvi", null],
])("%s as %s reaches it", (url, api, reached) => {
  expect(embeddableScreenUrl(url, api)).toBe(reached);
});

const failure = (status: number) => Object.assign(new Error(), { status });

// A number is a failure with that status, null an answer without an address, and the last column
// counts the waits. Three attempts allow two waits at most, none after the last. For null, 403
// there is one wait, then the refusal ends it. After 503, 503, null the last answer decides, so
// the result is null and not an error.
test.each<[string, (string | null | number)[], unknown, number]>([
  ["a screen that takes a moment", [null, 503, "https://x"], "https://x", 2],
  ["a screen that never comes", [null, null, null], null, 2],
  ["a server that refuses", [null, 403, "https://x"], failure(403), 1],
  ["a server that stays away", [503, 503, 503], failure(503), 2],
  ["a failure before an empty answer", [503, 503, null], null, 2],
])("%s", async (_, answers, result, waits) => {
  // Each call takes the next answer from the row, and an exhausted row answers null.
  const read = async () => {
    const answer = answers.shift() ?? null;
    if (typeof answer === "number") throw failure(answer);
    return { url: answer };
  };
  const sleep = jest.fn(async () => {});
  // A rejection becomes a plain value, so that results and errors share one comparison.
  const url = await readScreenUrl(read, { attempts: 3, sleep }).catch((error) => error);
  expect(url).toEqual(result);
  expect(sleep).toHaveBeenCalledTimes(waits);
});

// Only an object with this one key and a known state counts. An extra key, another shape or text
// that is not JSON gives null.
test.each([
  ['{"tuviScreen":"connected"}', "connected"],
  ['{"tuviScreen":"ready"}', null],
  ['{"tuviScreen":"connected","more":1}', null],
  ["[]", null],
  ["null", null],
  ["connected", null],
])("%s says %s", (data, state) => expect(screenPageState(data)).toBe(state));

// The columns are the sender's origin, the address shown, the address that began to load, and
// whether the message counts. Browsers report a hidden origin as the text "null", and it is
// accepted only when the page that began to load is the proxied one.
test.each([
  ["the page itself", "https://x.test", page("view", 1), null, true],
  ["another page", "https://y.test", page("view", 1), null, false],
  ["nobody", "", page("view", 1), null, false],
  ["a page that hides its origin", "null", page("view", 1), page("view", 1), true],
  ["a hidden page that took its place", "null", page("view", 1), "https://y.test", false],
  ["a hidden page elsewhere", "null", "https://x.test/a", "https://x.test/a", false],
])("%s speaks", (_, sender, loaded, started, counts) => {
  expect(fromScreenPage(sender, loaded, started)).toBe(counts);
});

const answer = (status: number, more = {}) => ({ status, url: "", type: "basic", ...more });

// Zero stands for an answer that came from elsewhere or is a redirect, null for no answer at all.
// Otherwise the status itself comes back, 502 included.
test.each<[string, object | Error, number | null]>([
  ["a page", answer(200, { url: "https://x.test/a" }), 200],
  ["a page that is away", answer(502), 502],
  ["a page that moved", answer(200, { url: "https://y.test" }), 0],
  ["a redirect", answer(0, { type: "opaqueredirect" }), 0],
  ["no network", new Error(), null],
])("looking for %s", async (_, reply, status) => {
  const fetch = async () => {
    if (reply instanceof Error) throw reply;
    return reply as Response;
  };
  // The fragment is not part of a response's address, so "#b" must not make the page look as if it
  // had moved.
  expect(await screenPageStatus("https://x.test/a#b", fetch)).toBe(status);
});
