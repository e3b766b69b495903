/** Every bot has a colour: the one that was chosen, or one that always follows from its id. */
import { parseBotAvatarValue } from "@/contract/bots/avatar";
import { shippedHash, shippedRandom } from "./seededRandom";

export interface PersonaColorDef {
  /**
   * A palette id, or "custom" for a colour from outside the palette.
   */
  id: string;
  name: string;
  /** For names and mentions in text. */
  light: string;
  dark: string;
  eyeColor: string;
  /** For dots, discs and avatars. */
  hex: string;
}

const LIGHT_EYES = "#FFFFFF";
const DARK_EYES = "#141414";

const persona = (
  id: string,
  name: string,
  light: string,
  dark: string,
  hex: string,
  eyeColor = LIGHT_EYES,
): PersonaColorDef => ({ id, name, light, dark, eyeColor, hex });

/**
 * The order and the number of entries decide which colour a seed gets, because seededEntry picks
 * by index. Adding, removing or moving an entry recolours bots that have no chosen colour.
 */
export const BOT_COLOR_LIST: readonly PersonaColorDef[] = [
  persona("white", "Staff White", "#FFFFFF", "#CBD5E1", "#FFFFFF", DARK_EYES),
  persona("violet", "Executive Violet", "#A97EFE", "#7C3AED", "#8B5CF6"),
  persona("green", "Emerald", "#00C972", "#059669", "#10B981"),
  persona("orange", "Forge Orange", "#FF781C", "#EA580C", "#F97316"),
  persona("cyan", "Cyber Cyan", "#1CC3B0", "#0284C7", "#06B6D4"),
  persona("blue", "Cobalt Blue", "#2A92FE", "#1D4ED8", "#3B82F6"),
  persona("yellow", "Amber Gold", "#FFAF38", "#D97706", "#EAB308", DARK_EYES),
  persona("brown", "Caramel Bronze", "#A27952", "#78350F", "#8D6E63"),
  persona("red", "Crimson Red", "#FF3E51", "#BE123C", "#EF4444"),
  persona("magenta", "Neon Pink", "#FF5EB1", "#BE185D", "#EC4899"),
  persona("gray", "Slate Silver", "#94A3B8", "#475569", "#64748B"),
];

/**
 * Keeps the palette's order, which seeded logo colours depend on in the same way.
 */
export const BOT_AVATAR_COLORS: readonly string[] = BOT_COLOR_LIST.map(({ hex }) => hex);
export const DEFAULT_BOT_AVATAR_COLOR = "#8B5CF6";

const HEX_COLOR = /^#(?:[0-9a-f]{3}){1,2}$/i;

/**
 * Tries ids and names first, then the palette's hex values, then any other hex colour. A value
 * that is none of these, such as "rgb(1, 2, 3)", falls through to the seed's colour as if nothing
 * had been chosen.
 */
export function resolvePersonaColorDef(seed: string, color?: string): PersonaColorDef {
  if (color) {
    const chosen = color.toLowerCase();
    const known =
      BOT_COLOR_LIST.find(({ id, name }) => id === chosen || name.toLowerCase() === chosen) ??
      BOT_COLOR_LIST.find(({ hex }) => hex.toLowerCase() === chosen);
    if (known) return known;
    if (HEX_COLOR.test(color)) return customColor(color);
  }
  return seededEntry(BOT_COLOR_LIST, shippedHash(seed));
}

/** `items` must not be empty. */
export function seededEntry<T>(items: readonly T[], seed: number): T {
  // The draw stays below 1, so the index stays below the length. Seed text "abc" draws 0.5166, and
  // 0.5166 * 11 rounds down to 5, which is blue.
  return items[Math.floor(shippedRandom(seed)() * items.length)] as T;
}

function customColor(color: string): PersonaColorDef {
  const [red, green, blue] = channels(color);
  // A weighted brightness from 0 to 255. "#abc" comes to about 183.9 and gets dark eyes; "#A97EFE"
  // comes to about 153.4 and gets light ones.
  const brightness = (299 * red + 587 * green + 114 * blue) / 1000;
  const eyes = brightness > 180 ? DARK_EYES : LIGHT_EYES;
  // The colour is kept as it was written, so `hex` may have three digits here. Code that needs six
  // has to go through sixDigits.
  return persona("custom", "Custom", color, darkenHex(color, 20), color, eyes);
}

const sixDigits = (hex: string) => {
  const digits = hex.replace("#", "");
  return digits.length === 3 ? digits.replace(/./g, "$&$&") : digits;
};

function channels(hex: string): [red: number, green: number, blue: number] {
  const digits = sixDigits(hex);
  // Digits that can't be parsed count as 0, so no NaN gets into the sums.
  const channel = (at: number) => Number.parseInt(digits.slice(at, at + 2), 16) || 0;
  return [channel(0), channel(2), channel(4)];
}

export function darkenHex(hex: string, percent: number): string {
  // Rounding down makes every channel above 0 fall by at least 1 at each step, even at 5 percent.
  // The loops that darken step by step rely on this to reach black at the latest.
  const darker = channels(hex).map((value) => Math.floor(value * (1 - percent / 100)));
  return `#${darker.map((value) => value.toString(16).padStart(2, "0")).join("")}`;
}

/** As WCAG 2 defines it. */
function relativeLuminance(hex: string): number {
  const [red = 0, green = 0, blue = 0] = channels(hex).map((value) => {
    const part = value / 255;
    return part <= 0.03928 ? part / 12.92 : ((part + 0.055) / 1.055) ** 2.4;
  });
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue;
}

export function contrastRatio(a: string, b: string): number {
  // Sorted by luminance, so the order of the arguments doesn't matter. The result runs from 1 for
  // equal colours to 21 for black on white.
  const [darker = 0, lighter = 0] = [relativeLuminance(a), relativeLuminance(b)].sort(
    (x, y) => x - y,
  );
  return (lighter + 0.05) / (darker + 0.05);
}

const READABLE_CONTRAST = 4.5;

/** A bot's colour for its name. On a light ground it is darkened until the name can be read. */
export function readableOn(background: string, color: string): string {
  if (relativeLuminance(background) < 0.5) return color;
  let readable = color;
  // Ends for every light ground: at a luminance of 0.5 or more, black has a contrast of at least
  // 0.55 / 0.05 = 11.
  while (contrastRatio(readable, background) < READABLE_CONTRAST) {
    readable = darkenHex(readable, 5);
  }
  return readable;
}

/** A user's bubble in a bot's colour, darkened until white text is readable on it. */
export function chatUserBubbleColors(
  avatarValue: string,
  seed: string,
): { background: string; foreground: string } | undefined {
  const avatar = parseBotAvatarValue(avatarValue);
  if (avatar.kind === "image") return undefined;
  const color = resolvePersonaColorDef(seed, "color" in avatar ? avatar.color : undefined);
  // Palette white has no bubble colour of its own, so the caller gets undefined, as it does for an
  // image.
  if (color.id === "white") return undefined;
  const foreground = "#FFFFFF";
  let background = `#${sixDigits(color.hex).toUpperCase()}`;
  // "#8B5CF6" takes one step: 139, 92 and 246 become 132, 87 and 233, which is "#8457E9".
  while (contrastRatio(background, foreground) < READABLE_CONTRAST) {
    background = darkenHex(background, 5).toUpperCase();
  }
  return { background, foreground };
}
