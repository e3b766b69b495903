/** A computer's screen: a page of the server, to look at or to work in. */
import { type Ref, useEffect, useRef } from "react";
import { StyleSheet, View } from "react-native";
import { type PageMessage, WebView, type WebViewHandle } from "@/platform/webView";
import type { ScreenPageState } from "@/shared/computer/screenReconnect";
import {
  computerKeyboardReadyProbe,
  NATIVE_COMPUTER_KEYBOARD_BOOT,
} from "../keyboard/keyboardBridge";
import { fromScreenPage, screenPageState } from "./screenPage";
import { isProxiedScreenPage, retainScreenSource } from "./screenUrl";

/** A page that has not begun to connect by then never will. */
const LOAD_MS = 15_000;

interface Props {
  url: string;
  /** The user may touch the screen, and types there with the app's own keyboard. */
  interactive?: boolean;
  /** Names the page to which keys go. */
  keyboardSession?: string;
  webViewRef?: Ref<WebViewHandle>;
  onKeyboardMessage?: (message: string) => void;
  onScreenState: (state: ScreenPageState) => void;
  onLoadStart: () => void;
  onRendererLost: () => void;
  onError: () => void;
}

export function ScreenWebView(props: Props) {
  const { url, interactive = false, keyboardSession = "", webViewRef } = props;
  const held = useRef(url);
  held.current = retainScreenSource(held.current, url);
  const shown = held.current;
  const startedAt = useRef<string | null>(null);
  const hasBegun = useLoadLimit(shown, interactive, props.onScreenState);

  const hear = ({ text, origin }: PageMessage) => {
    // The page may lead anywhere, and nothing that another one says counts.
    if (!fromScreenPage(origin, shown, startedAt.current)) return;
    const state = screenPageState(text);
    if (!state) {
      if (interactive) props.onKeyboardMessage?.(text);
      return;
    }
    if (state !== "loading") hasBegun.current = true;
    props.onScreenState(state);
  };
  return (
    <View
      style={styles.fill}
      pointerEvents={interactive ? "auto" : "none"}
      aria-hidden={!interactive}
      importantForAccessibility={interactive ? "auto" : "no-hide-descendants"}
    >
      <WebView
        key={`${interactive ? "keys" : "view"}:${shown}`}
        ref={webViewRef}
        source={{ url: shown }}
        scriptBefore={interactive ? NATIVE_COMPUTER_KEYBOARD_BOOT : undefined}
        script={interactive ? computerKeyboardReadyProbe(keyboardSession) : undefined}
        onMessage={hear}
        onLoadStart={(started) => {
          startedAt.current = started ?? null;
          props.onLoadStart();
        }}
        onError={props.onError}
        onRendererLost={props.onRendererLost}
      />
    </View>
  );
}

/** Reports a page as failed that loads and then says nothing more. */
function useLoadLimit(
  shown: string,
  interactive: boolean,
  onScreenState: (state: ScreenPageState) => void,
) {
  const hasBegun = useRef(false);
  const latest = useRef(onScreenState);
  latest.current = onScreenState;
  useEffect(() => {
    hasBegun.current = false;
    if (!isProxiedScreenPage(shown)) return;
    const timer = setTimeout(() => hasBegun.current || latest.current("failed"), LOAD_MS);
    return () => clearTimeout(timer);
  }, [shown, interactive]);
  return hasBegun;
}

const styles = StyleSheet.create({ fill: { flex: 1, alignSelf: "stretch" } });
