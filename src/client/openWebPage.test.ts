import { isWebAddress } from "./openWebPage";

test.each([
  ["https://example.com/a?b=1", true],
  ["HTTP://example.com", true],
  ["javascript:alert(1)", false],
  ["intent://pay#Intent;scheme=bank;end", false],
  ["tuvi://sign-in?token=1", false],
  ["file:///data/notes", false],
  ["//example.com", false],
  ["", false],
])("%s", (address, isWeb) => {
  expect(isWebAddress(address)).toBe(isWeb);
});
