/**
 * A web page inside a screen. There are three kinds of pages, and `source` says which one it is:
 *
 * - `{ html }`: a page of our own, such as a diagram. It stays where it is: every way out of it is
 *   refused. Use `script` to set it going and `onMessage` to hear from it.
 * - `{ html, policy }`: somebody else's page, such as a file that a bot made. It is shut into an
 *   empty page (see `sealedPage`), and `policy`, a content security policy, says what it may load.
 *   It can't speak to the app.
 * - `{ url }`: a page of the server, such as a remote screen. Ways to other servers are refused, but a
 *   browser or a busy system may let it go, so look at the `origin` of every message. `run` reaches
 *   the page of that address only, and no other that may have taken its place.
 *
 * A page speaks by `window.ReactNativeWebView.postMessage(text)`. In a browser `{ html }` pages have
 * this too. A page at an address has to bring it, and to take the scripts, since a browser lets
 * nobody reach into a page from elsewhere:
 *
 *     if (parent !== window) {
 *       window.ReactNativeWebView = { postMessage: (text) => parent.postMessage(text, "*") };
 *       addEventListener("message", ({ source, data }) => {
 *         if (source === parent && typeof data?.script === "string") (0, eval)(data.script);
 *       });
 *     }
 *
 * The system ends the processes of pages when it needs room, mostly while the app is away. `{ html }`
 * pages then come back by themselves.
 *
 * The view fills its parent, has no background of its own, and begins anew with another source. To
 * begin anew with the same one, change its `key`. To keep touches and screen readers out, give its
 * parent `pointerEvents="none"` and hide it as usual.
 */
import { type Ref, useImperativeHandle, useRef, useState } from "react";
import { StyleSheet } from "react-native";
import { type WebViewProps as NativeProps, WebView as NativeWebView } from "react-native-webview";
import { type ForeignPage, sealedPage } from "./sealedPage";

type OwnPage = { html: string; policy?: undefined };
export type WebPage = OwnPage | ForeignPage | { url: string };

export interface PageMessage {
  text: string;
  /** Scheme, host and port of the page that speaks. "null" when it has none, as `{ html }` pages. */
  origin: string;
}

export interface WebViewHandle {
  /** Runs a script in the page of a `{ url }`. What it gives back is lost. */
  run: (script: string) => void;
}

export interface WebViewProps {
  source: WebPage;
  /** Runs before anything of the page does. In a browser a page at an address gets it late. */
  scriptBefore?: string | undefined;
  /** Runs each time the page has loaded. */
  script?: string | undefined;
  onMessage?: ((message: PageMessage) => void) | undefined;
  /** The page begins to load, or another takes its place. A browser doesn't say which one. */
  onLoadStart?: ((url: string | undefined) => void) | undefined;
  /** The page did not load, or the server answered with an error. A browser doesn't tell. */
  onError?: (() => void) | undefined;
  /**
   * The system has ended the process of a page that doesn't come back by itself. Only a new view, with
   * another `key`, can go on.
   */
  onRendererLost?: (() => void) | undefined;
  ref?: Ref<WebViewHandle> | undefined;
}

export function WebView({ ref, ...props }: WebViewProps) {
  const { source, scriptBefore, script, onMessage, onLoadStart, onError, onRendererLost } = props;
  const view = useRef<NativeWebView>(null);
  const revival = useRevival();
  const isSealed = "html" in source && source.policy !== undefined;
  useImperativeHandle(ref, () => ({
    run: (text) => {
      if ("url" in source) view.current?.injectJavaScript(onlyAt(source.url, text));
    },
  }));
  return (
    <NativeWebView
      key={`${"url" in source ? source.url : source.html}${revival.count}`}
      ref={view}
      nestedScrollEnabled
      {...("url" in source ? addressSettings(source.url) : pageSettings(source))}
      injectedJavaScriptBeforeContentLoaded={scriptBefore}
      injectedJavaScript={script}
      // Only with a handler do pages get a way to speak.
      onMessage={
        onMessage && !isSealed
          ? ({ nativeEvent }) => onMessage({ text: nativeEvent.data, origin: nativeEvent.url })
          : undefined
      }
      onLoadStart={({ nativeEvent }) => onLoadStart?.(nativeEvent.url)}
      onError={() => onError?.()}
      onHttpError={() => onError?.()}
      onRenderProcessGone={() => {
        if ("url" in source || !revival.revive()) onRendererLost?.();
      }}
      renderError={() => <></>}
      originWhitelist={ANYWHERE}
      setSupportMultipleWindows={false}
      overScrollMode="never"
      showsVerticalScrollIndicator={false}
      style={styles.view}
    />
  );
}

/**
 * The library hands addresses that are not on its list to other apps. With all of them on the list
 * it asks `onShouldStartLoadWithRequest` instead.
 */
const ANYWHERE = ["*"];

const pageSettings = (page: OwnPage | ForeignPage): NativeProps => ({
  source: {
    html: page.policy === undefined ? page.html : sealedPage(page),
    baseUrl: "about:blank",
  },
  // The system waits for 250 ms and then lets the page go: answer at once.
  onShouldStartLoadWithRequest: ({ url }) => /^about:(blank\/?|srcdoc(#.*)?)$/.test(url),
  javaScriptCanOpenWindowsAutomatically: false,
  // It would keep every touch. A page of our own is as high as its content, and a finger that moves
  // up or down on it means the screen around it.
  nestedScrollEnabled: page.policy !== undefined,
  domStorageEnabled: false,
  allowFileAccess: false,
  allowFileAccessFromFileURLs: false,
  allowUniversalAccessFromFileURLs: false,
  thirdPartyCookiesEnabled: false,
  sharedCookiesEnabled: false,
  mixedContentMode: "never",
  cacheEnabled: page.policy === undefined,
});

const addressSettings = (uri: string): NativeProps => ({
  source: { uri },
  onShouldStartLoadWithRequest: ({ url }) => /^about:/.test(url) || originOf(url) === originOf(uri),
  keyboardDisplayRequiresUserAction: false,
  allowsInlineMediaPlayback: true,
  mediaPlaybackRequiresUserAction: false,
  mixedContentMode: "always",
  setBuiltInZoomControls: false,
});

const originOf = (url: string) => /^[^:]+:\/\/[^/?#]+/.exec(url)?.[0] ?? "";

/** The page may have gone elsewhere a moment ago, which only the page itself knows for sure. */
const onlyAt = (url: string, script: string) =>
  `if (location.origin === new URL(${JSON.stringify(originOf(url))}).origin) {${script}\n}\ntrue;`;

/** Brings a page back whose process has ended, but not one that ends it again at once. */
function useRevival() {
  const [count, setCount] = useState(0);
  const begun = useRef(Date.now());
  const revive = () => {
    if (Date.now() - begun.current < 5000) return false;
    begun.current = Date.now();
    setCount(count + 1);
    return true;
  };
  return { count, revive };
}

const styles = StyleSheet.create({ view: { flex: 1, backgroundColor: "transparent" } });
