import {
  inlineMarkdownImageSrc,
  markdownLinkNeedsPrompt,
  markRemoteImageLoaded,
  remoteImageRenders,
  remoteMarkdownImage,
  sanitizeMarkdownUrl,
} from "./linkSafety";

test.each([
  [" HTTPS://Example.com ", "HTTPS://Example.com"],
  ["mailto:ana@example.com", "mailto:ana@example.com"],
  ["tel:+4912345", "tel:+4912345"],
  ["tel:**21*0123456%23", undefined],
  ["TEL:%2A%2A21%2A0123456", undefined],
  ["javascript:alert(1)", undefined],
  ["java\nscript:alert(1)", undefined],
  ["intent://x#Intent;end", undefined],
  ["file:///etc/passwd", undefined],
  ["example.com:80", undefined],
  ["//example.com", undefined],
  ["/settings", undefined],
])("may %j be pressed?", (target, pressed) => {
  expect(sanitizeMarkdownUrl(target)).toBe(pressed);
});

test("relative targets pass only where they are allowed", () => {
  expect(sanitizeMarkdownUrl("../x", true)).toBe("../x");
  expect(sanitizeMarkdownUrl("javascript:x", true)).toBeUndefined();
});

test.each([
  ["a picture", "data:image/png;base64,AAA=", true],
  ["a drawing, which can hold scripts", "data:image/svg+xml;base64,AAA=", false],
  ["text that is no base64", "data:image/png;base64,A A", false],
  ["the largest", `data:image/png;base64,${"A".repeat(1_048_554)}`, true],
  ["one that is too large", `data:image/png;base64,${"A".repeat(1_048_555)}`, false],
])("images within the text: %s", (_, source, isShown) => {
  expect(inlineMarkdownImageSrc(source) !== undefined).toBe(isShown);
});

test("an image from elsewhere waits for a tap, and never shows in a rejected link", () => {
  const image = remoteMarkdownImage("https://img.example:8080/a.png");
  expect(image).toEqual({ href: "https://img.example:8080/a.png", host: "img.example:8080" });
  expect(remoteMarkdownImage("mailto:a@b.example")).toBeUndefined();
  const href = image?.href ?? "";
  expect(remoteImageRenders(href, false, false)).toBe(false);
  markRemoteImageLoaded(href);
  expect(remoteImageRenders(href, false, false)).toBe(true);
  expect(remoteImageRenders(href, true, true)).toBe(false);
});

const APP = "https://api.tuvi.example/base";
test.each([
  ["the app's own server", "https://api.tuvi.example/x", APP, false],
  ["its server on another port", "https://api.tuvi.example:8443/x", APP, true],
  ["an address without slashes", "https:evil.example/x", APP, true],
  ["an address with backslashes", "https:\\\\evil.example/x", APP, true],
  ["an address without a scheme", "//evil.example/x", APP, true],
  ["a user name that looks like the server", "https://api.tuvi.example@evil.example", APP, true],
  ["a trusted site", "https://docs.example.com/", APP, false],
  ["a trusted site that leads on", "https://example.com/go?to=https://evil.example", APP, true],
  ["the same without a scheme", "https://example.com/go?to=//evil.example", APP, true],
  ["the same with one letter escaped", "https://example.com/?to=ht%74ps://evil.example", APP, true],
  ["the same in the path", "https://example.com/go/https:/evil.example", APP, true],
  [
    "a name that only begins like its own",
    "https://example.com/?to=//example.com%26.a.b",
    APP,
    true,
  ],
  [
    "a trusted site that leads back",
    "https://example.com/in?to=https%3A%2F%2Fexample.com&a=b",
    APP,
    false,
  ],
  ["a place of its own", "https://example.com/in?to=/home", APP, false],
  ["the same in escapes of escapes", "https://example.com/?to=https%253A%252F%252Fa.b", APP, true],
  ["the same in escapes", "https://example.com/go?to=https%3A%2F%2Fevil.example", APP, true],
  ["a site that looks like a trusted one", "https://docs.exаmple.com/", APP, true],
  ["another customer of a trusted site's host", "https://bob.github.io/", APP, true],
  ["a site, while no server is known", "https://api.tuvi.example/x", null, true],
  ["mail", "mailto:ana@evil.example", APP, false],
  ["a place on the server", "/settings", APP, false],
])("opening %s", (_, target, app, asks) => {
  expect(markdownLinkNeedsPrompt(target, app, ["example.com", "ana.github.io"])).toBe(asks);
});
