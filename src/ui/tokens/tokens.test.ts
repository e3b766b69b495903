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

/** Red, green, blue and how much they cover. */
const partsOf = (color: string) =>
  [1, 3, 5, 7].map((at) => Number.parseInt(color.slice(at, at + 2) || "ff", 16) / 255);

function contrastOf(text: string, ground: string): number {
  const [below, above] = [partsOf(ground), partsOf(text)];
  const cover = above[3] ?? 1;
  const seen = below.map((part, at) => (above[at] ?? 0) * cover + part * (1 - cover));
  const light = ([red = 0, green = 0, blue = 0]: number[]) => {
    const linear = (part: number) =>
      part <= 0.04 ? part / 12.92 : ((part + 0.055) / 1.055) ** 2.4;
    return 0.2126 * linear(red) + 0.7152 * linear(green) + 0.0722 * linear(blue) + 0.05;
  };
  const [a, b] = [light(seen), light(below)];
  return Math.max(a, b) / Math.min(a, b);
}

test.each(["light", "dark"])(
  "with more contrast, all quiet texts can be read, %s",
  (appearance) => {
    const { mutedForeground, faintForeground, background, card, muted, popover } =
      tokensForAppearance(appearance, true);
    for (const ground of [background, card, muted, popover]) {
      expect(contrastOf(mutedForeground, ground)).toBeGreaterThan(7);
      expect(contrastOf(faintForeground, ground)).toBeGreaterThan(4.5);
    }
  },
);
