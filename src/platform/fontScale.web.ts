import type { FontScale } from "./fontScale";

/**
 * Browsers don't tell the reader's text size, so it is taken from the address, as in
 * `?fontScale=1.5`, to look at the app with large text.
 */
const search = typeof document === "undefined" ? "" : location.search;
const asked = Number(new URLSearchParams(search).get("fontScale"));
const scale = asked > 0 ? asked : 1;

if (scale !== 1) {
  enlargeRules();
  enlargeElements();
}

/** Most text has its size from rules that the browser library writes, each of them once. */
function enlargeRules() {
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

/** Text whose look is put together as it is drawn has its size on its element. */
function enlargeElements() {
  const [sizes, heights] = [new WeakMap<Element, string>(), new WeakMap<Element, string>()];
  const enlarge = (element: Element) => {
    if (!(element instanceof HTMLElement)) return;
    const { style } = element;
    if (style.fontSize && style.fontSize !== sizes.get(element)) {
      style.fontSize = `${Number.parseFloat(style.fontSize) * scale}px`;
      sizes.set(element, style.fontSize);
    }
    if (style.lineHeight && style.lineHeight !== heights.get(element)) {
      style.lineHeight = `${Number.parseFloat(style.lineHeight) * scale}px`;
      heights.set(element, style.lineHeight);
    }
  };
  const observer = new MutationObserver((changes) => {
    for (const { type, target, addedNodes } of changes) {
      if (type === "attributes") enlarge(target as Element);
      for (const node of addedNodes) {
        if (!(node instanceof Element)) continue;
        enlarge(node);
        for (const element of node.querySelectorAll("[style]")) enlarge(element);
      }
    }
  });
  const attributeFilter = ["style"];
  observer.observe(document, { attributes: true, attributeFilter, childList: true, subtree: true });
}

export const fontScale: FontScale = { current: () => scale, subscribe: () => () => {} };
