/*
 * Renders the screen view with a mocked web view, then speaks to it as the page would and records
 * what it passes on. `show` returns the record, a way to send messages and a way to hand over a
 * new address. Time is faked, because both the load limit and the addresses' expiry depend on it.
 */
import { act, render } from "@testing-library/react-native";
import type { WebViewProps } from "@/platform/webView";
import { ScreenWebView } from "./ScreenWebView";

/**
 * The props of the latest render, through which the tests reach the message handler and the
 * source.
 */
let page: WebViewProps;
jest.mock("@/platform/webView", () => ({
  WebView: (props: WebViewProps) => {
    page = props;
    return null;
  },
}));

const MINUTE = 60_000;
/**
 * The expiry in the path counts from the faked clock, so an address must be made when it is
 * needed.
 */
const address = (expiresIn: number) =>
  `https://x.test/novnc/session/control/${Date.now() + expiresIn * MINUTE}.abc/screen`;

/**
 * States and keyboard messages go into one list, which also proves their order.
 */
function show(url = address(60)) {
  const told: string[] = [];
  const events = {
    onScreenState: (state: string) => told.push(state),
    onKeyboardMessage: (message: string) => told.push(message),
    onLoadStart: () => {},
    onRendererLost: () => {},
    onError: () => {},
  };
  const view = (shown: string) => <ScreenWebView url={shown} interactive {...events} />;
  const { rerender } = render(view(url));
  const say = (text: string, origin = "https://x.test") => page.onMessage?.({ text, origin });
  return { told, say, renew: (next: string) => rerender(view(next)) };
}

beforeEach(() => void jest.useFakeTimers());
afterEach(() => void jest.useRealTimers());

test("a page that took the screen's place is neither believed nor gets keys", () => {
  const { told, say } = show();
  say('{"tuviScreen":"connected"}', "https://y.test");
  say("tuvi-computer-keyboard-ready:1", "https://y.test");
  expect(told).toEqual([]);
  say('{"tuviScreen":"connected"}');
  say("tuvi-computer-keyboard-ready:1");
  expect(told).toEqual(["connected", "tuvi-computer-keyboard-ready:1"]);
});

test.each([
  ["has failed when it never begins to connect", "loading", ["loading", "failed"]],
  ["may take its time to connect", "connecting", ["connecting"]],
])("a page %s", (_, state, expected) => {
  const { told, say } = show();
  say(`{"tuviScreen":"${state}"}`);
  // This is the whole load limit. "loading" does not count as having begun, while "connecting"
  // does.
  act(() => jest.advanceTimersByTime(15_000));
  expect(told).toEqual(expected);
});

test("a new address leaves the open page alone until its own runs out", () => {
  const first = address(60);
  const { renew } = show(first);
  renew(address(90));
  expect(page.source).toEqual({ url: first });
  // The first address now has 14 minutes left, few enough for the next one to replace it.
  jest.advanceTimersByTime(46 * MINUTE);
  const later = address(60);
  renew(later);
  expect(page.source).toEqual({ url: later });
});
