/** The same in a browser, where a page within the page is a frame. */
import { useEffect, useImperativeHandle, useRef } from "react";
import { sealedPage } from "./sealedPage";
import type { WebPage, WebViewProps } from "./webView";

export function WebView({ source, scriptBefore, script, ref, ...events }: WebViewProps) {
  const frame = useRef<HTMLIFrameElement>(null);
  const latest = useRef(events);
  latest.current = events;
  const url = "url" in source ? source.url : undefined;
  const page = "url" in source ? undefined : pageText(source, scriptBefore, script);

  /** The browser hands it over only while the page of this address is there. */
  const run = (text: string | undefined) => {
    if (text === undefined || url === undefined) return;
    frame.current?.contentWindow?.postMessage({ script: text }, new URL(url).origin);
  };
  useImperativeHandle(ref, () => ({ run }));

  useEffect(() => {
    latest.current.onLoadStart?.(url ?? "about:blank");
  }, [url, page]);
  const loads = useRef<{ of?: string | undefined; count: number }>({ count: 0 });
  const onLoad = () => {
    const { of, count } = loads.current;
    loads.current = { of: url, count: of === url ? count + 1 : 1 };
    // The first load was announced when it began. Any other is the page's own doing.
    if (loads.current.count > 1) latest.current.onLoadStart?.(undefined);
    run(scriptBefore);
    run(script);
  };

  useEffect(() => {
    const onMessage = ({ source: sender, data, origin }: MessageEvent) => {
      if (sender === null || sender !== frame.current?.contentWindow) return;
      if (typeof data === "string") latest.current.onMessage?.({ text: data, origin });
    };
    addEventListener("message", onMessage);
    return () => removeEventListener("message", onMessage);
  }, []);

  return (
    <iframe
      key={url ?? page}
      ref={frame}
      title=" "
      {...(url === undefined
        ? { srcDoc: page, sandbox: "allow-scripts allow-forms allow-modals" }
        : { src: url })}
      allow="autoplay; clipboard-read; clipboard-write"
      onLoad={onLoad}
      style={{ flex: 1, width: "100%", height: "100%", border: 0, colorScheme: "normal" }}
    />
  );
}

/**
 * The scripts stand before everything else, also before the page's own policy, which would refuse
 * them as it refuses all that is not its own.
 */
function pageText(source: Exclude<WebPage, { url: string }>, scriptBefore = "", script = "") {
  if (source.policy !== undefined) return sealedPage(source);
  const { html } = source;
  const [doctype = ""] = /^\s*<!doctype[^>]*>/i.exec(html) ?? [];
  const start = `
window.ReactNativeWebView = { postMessage: (text) => parent.postMessage(text, "*") };
(() => {${scriptBefore}\n})();
addEventListener("load", () => {${script}\n});`;
  const inert = start.replace(/<(?=\/script|script|!--)/gi, "\\x3c");
  return `${doctype}<script>${inert}</script>${html.slice(doctype.length)}`;
}
