import { translucentColor, transparentColor } from "../theme/colors";
import { cssVariableName, renderTokensCss } from "./css";
import { MAX_FONT_SCALE, tokensForAppearance } from "./tokens";

test.each([
  ["#abc", 0.5, "rgba(170, 187, 204, 0.5)"],
  ["#EBEBF599", 0.2, "rgba(235, 235, 245, 0.2)"],
  ["rgb(100% 0% 50%)", 0.3, "rgba(255, 0, 128, 0.3)"],
  ["rgba(0, 0, 0, 0.28)", 0.2, "rgba(0, 0, 0, 0.2)"],
  ["red", 0.2, "red"],
])("%s at opacity %d is %s", (color, alpha, result) => {
  expect(translucentColor(color, alpha)).toBe(result);
});

test("what can't be read becomes transparent as a word", () => {
  expect(transparentColor("red")).toBe("transparent");
  expect(tokensForAppearance("sepia").background).toBe("#141414");
  expect(MAX_FONT_SCALE).toBe(23 / 17);
});

test("the style sheet holds both appearances in the web app's own colours", () => {
  const css = renderTokensCss();
  expect(cssVariableName("sidebarAccentForeground")).toBe("--sidebar-accent-foreground");
  const [, dark = "", light = ""] = css.split("\n\n");
  expect(dark).toMatch(/^:root,\n\[data-theme="dark"\] \{\n {2}color-scheme: dark;\n/);
  expect(dark).toContain("  --background: #121212;\n");
  expect(dark).toContain("  --glass-stroke: #fcfcfc26;\n");
  expect(dark).toContain("  --primary-disabled: #f5f5f521;\n  --radius: 0.75rem;\n");
  expect(dark.endsWith("  --moment-edge: #1c2440;\n}")).toBe(true);
  expect(light).toContain("  --overlay: #00000080;\n");
  expect(css.endsWith("}\n")).toBe(true);
});
