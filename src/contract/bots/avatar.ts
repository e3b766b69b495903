/**
 * A bot's look: one text that holds a colour, a colour with a numbered shape, or a picture,
 * and the set of artwork that draws it. Stored values may be older than today's forms, so
 * reading accepts anything; only what is sent is validated.
 */
export const BOT_AVATAR_VALUE_MAX_LENGTH = 200_000;
export const BOT_AVATAR_SHAPE_COUNT = 8;

export const BOT_AVATAR_SETS = ["organic", "tuvi"] as const;
export type BotAvatarSet = (typeof BOT_AVATAR_SETS)[number];

export const DEFAULT_NEW_BOT_AVATAR_SET: BotAvatarSet = "tuvi";

const PICTURE_START = "data:image/";
const SHAPE_MARK = "::shape_";
const SHAPE_FALLBACK_COLOR = "#F97316";

const COLOR = /^#(?:[0-9a-fA-F]{3}|[0-9a-fA-F]{6})$/;
const COLOR_AND_SHAPE = /^#(?:[0-9a-fA-F]{3}|[0-9a-fA-F]{6})::shape_[0-9]+$/;
const PICTURE = /^data:image\/(?:png|jpeg|webp|gif);base64,[A-Za-z0-9+/]+={0,2}$/;
const DIGITS = /^[0-9]+$/;

export function isBotAvatarValue(value: string): boolean {
  if (value.length > BOT_AVATAR_VALUE_MAX_LENGTH) return false;
  return COLOR.test(value) || COLOR_AND_SHAPE.test(value) || PICTURE.test(value);
}

export type BotAvatar =
  | { kind: "image"; imageUrl: string }
  | { kind: "color"; color: string }
  | { kind: "shape"; color: string; shapeIndex: number }
  | { kind: "other"; raw: string };

export function parseBotAvatarValue(value: string): BotAvatar {
  if (value.startsWith(PICTURE_START)) return { kind: "image", imageUrl: value };
  const [color, index] = value.split(SHAPE_MARK, 2);
  if (index !== undefined) {
    return { kind: "shape", color: color || SHAPE_FALLBACK_COLOR, shapeIndex: shapeIndex(index) };
  }
  return COLOR.test(value) ? { kind: "color", color: value } : { kind: "other", raw: value };
}

function shapeIndex(digits: string): number {
  const number = DIGITS.test(digits) ? Number(digits) : 0;
  return Number.isSafeInteger(number) ? number % BOT_AVATAR_SHAPE_COUNT : 0;
}

export function resolveBotAvatarSet(value: unknown): BotAvatarSet {
  return value === "tuvi" ? "tuvi" : "organic";
}
