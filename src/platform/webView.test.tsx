import { act, render } from "@testing-library/react-native";
import { WebView } from "./webView";

const mockPages: {
  onRenderProcessGone: () => void;
  onShouldStartLoadWithRequest: (request: { url: string }) => boolean;
}[] = [];
jest.mock("react-native-webview", () => ({
  WebView: (props: (typeof mockPages)[0]) => {
    // The initialiser of a state runs once per mount, so the length of `mockPages` counts mounted
    // views and not renders.
    jest.requireActual("react").useState(() => mockPages.push(props));
    return null;
  },
}));

test("a page comes back whose process has ended, but not one that ends it again at once", () => {
  jest.useFakeTimers();
  const onRendererLost = jest.fn();
  render(<WebView source={{ html: "<p>" }} onRendererLost={onRendererLost} />);
  // The fake clock moves `Date.now` as well. 60 seconds exceed the 5 that a page must have lasted
  // to be revived; the second end comes after 0 ms and is reported as lost.
  jest.advanceTimersByTime(60_000);
  act(() => mockPages[0]?.onRenderProcessGone());
  expect(mockPages).toHaveLength(2);
  expect(onRendererLost).not.toHaveBeenCalled();
  act(() => mockPages[1]?.onRenderProcessGone());
  expect(mockPages).toHaveLength(2);
  expect(onRendererLost).toHaveBeenCalled();
});

// The refused addresses hold the allowed ones in part: one has "about:srcdoc" behind another
// scheme, the other begins with the allowed host but goes on to a different one.
test.each([
  ["the app's own", { html: "<p>" }, "about:srcdoc#end", "intent:about:srcdoc"],
  ["a server", { url: "https://x.test/a" }, "https://x.test/b?c", "https://x.test.y.test/a"],
])("a page of %s may begin anew, and leads nowhere else", (_, source, allowed, refused) => {
  // Pages of earlier tests would otherwise still stand at index 0.
  mockPages.length = 0;
  render(<WebView source={source} />);
  const isAllowed = (url: string) => mockPages[0]?.onShouldStartLoadWithRequest({ url });
  expect([allowed, refused, "https://example.com"].map(isAllowed)).toEqual([true, false, false]);
});
