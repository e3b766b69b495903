import type { FontScale } from "./fontScale";

/**
 * Browsers don't tell the reader's text size, so it is taken from the address, as in
 * `?fontScale=1.5`, to look at the app with large text.
 */
const search = typeof document === "undefined" ? "" : location.search;
const asked = Number(new URLSearchParams(search).get("fontScale"));
const scale = asked > 0 ? asked : 1;

if (scale !== 1) enlargeText();

/** Text has its size from rules that the browser library writes, each of them once. */
function enlargeText() {
  const enlarged = (rule: string) =>
    rule.replace(
      /(font-size|line-height): ?([\d.]+)px/g,
      (_, property, size) => `${property}:${Number(size) * scale}px`,
    );
  const { insertRule } = CSSStyleSheet.prototype;
  CSSStyleSheet.prototype.insertRule = function insertEnlarged(rule, index) {
    return insertRule.call(this, enlarged(rule), index);
  };
  for (const sheet of document.styleSheets) {
    for (const [at, { cssText }] of [...sheet.cssRules].entries()) {
      sheet.deleteRule(at);
      sheet.insertRule(cssText, at);
    }
  }
}

export const fontScale: FontScale = { current: () => scale, subscribe: () => () => {} };
