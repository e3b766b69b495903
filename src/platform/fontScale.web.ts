import type { FontScale } from "./fontScale";

/**
 * Browsers don't tell the reader's text size, so it is taken from the address, as in
 * `?fontScale=1.5`, to look at the app with large text. Only phones, and browsers that pretend to be
 * one, also draw the text larger; elsewhere just the layouts that depend on the size follow.
 */
const page = typeof document === "undefined" ? null : document.documentElement;
const asked = Number(new URLSearchParams(page ? location.search : "").get("fontScale"));
const scale = asked > 0 ? asked : 1;

page?.style.setProperty("text-size-adjust", `${scale * 100}%`);

export const fontScale: FontScale = { current: () => scale, subscribe: () => () => {} };
