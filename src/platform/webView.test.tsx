import { act, render } from "@testing-library/react-native";
import { WebView } from "./webView";

const mockPages: {
  onRenderProcessGone: () => void;
  onShouldStartLoadWithRequest: (request: { url: string }) => boolean;
}[] = [];
jest.mock("react-native-webview", () => ({
  WebView: (props: (typeof mockPages)[0]) => {
    jest.requireActual("react").useState(() => mockPages.push(props));
    return null;
  },
}));

test("a page comes back whose process has ended, but not one that ends it again at once", () => {
  jest.useFakeTimers();
  const onRendererLost = jest.fn();
  render(<WebView source={{ html: "<p>" }} onRendererLost={onRendererLost} />);
  jest.advanceTimersByTime(60_000);
  act(() => mockPages[0]?.onRenderProcessGone());
  expect(mockPages).toHaveLength(2);
  expect(onRendererLost).not.toHaveBeenCalled();
  act(() => mockPages[1]?.onRenderProcessGone());
  expect(mockPages).toHaveLength(2);
  expect(onRendererLost).toHaveBeenCalled();
});

test("a page of the app's own may begin anew, at any place in it, and leads nowhere else", () => {
  mockPages.length = 0;
  render(<WebView source={{ html: "<p>", policy: "" }} />);
  const addresses = [
    "about:srcdoc",
    "about:srcdoc#end",
    "https://example.com",
    "intent:about:srcdoc",
  ];
  const isAllowed = (url: string) => mockPages[0]?.onShouldStartLoadWithRequest({ url });
  expect(addresses.map(isAllowed)).toEqual([true, true, false, false]);
});
