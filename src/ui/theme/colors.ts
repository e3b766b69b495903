/** Colours with another opacity, whichever way they are written. */
import type { ColorValue } from "react-native";

type Channels = [red: number, green: number, blue: number];

const FUNCTIONAL =
  /^rgba?\(\s*([\d.]+%?)(?:\s*,\s*|\s+)([\d.]+%?)(?:\s*,\s*|\s+)([\d.]+%?)\s*(?:[,/]\s*[\d.]+%?\s*)?\)$/i;

function channelsOf(color: string): Channels | undefined {
  const written = color.trim();
  const hex = /^#([0-9a-f]{3,8})$/i.exec(written)?.[1];
  if (hex && [3, 4, 6, 8].includes(hex.length)) {
    const long = hex.length < 6 ? hex.replace(/./g, "$&$&") : hex;
    return [0, 2, 4].map((at) => Number.parseInt(long.slice(at, at + 2), 16)) as Channels;
  }
  const [, ...values] = FUNCTIONAL.exec(written) ?? [];
  if (values.length === 0) return undefined;
  return values.map((value) => {
    const number = Number.parseFloat(value);
    return Math.round(value.endsWith("%") ? (number * 255) / 100 : number);
  }) as Channels;
}

/** The colour as it is when its channels can't be read. */
export function translucentColor(color: string, alpha: number): string {
  const channels = channelsOf(color);
  return channels ? `rgba(${channels.join(", ")}, ${alpha})` : color;
}

export function transparentColor(color: string): string {
  return channelsOf(color) ? translucentColor(color, 0) : "transparent";
}

/** How a see-through colour looks on a ground that isn't. Both are hexadecimal. */
export function blendedColor(color: string, ground: string): string {
  const [over, under] = [channelsOf(color), channelsOf(ground)];
  if (!over || !under) return color;
  const alpha = color.length === 9 ? Number.parseInt(color.slice(7), 16) / 255 : 1;
  const blended = over.map((value, at) =>
    Math.round(value * alpha + (under[at] ?? 0) * (1 - alpha)),
  );
  return `#${blended.map((value) => value.toString(16).padStart(2, "0")).join("")}`;
}

const HEX = /^#([0-9a-f]{3}|[0-9a-f]{6}|[0-9a-f]{8})$/i;
const DECIMALS =
  /^rgba?\(\s*(\d+(?:\.\d+)?)\s*,\s*(\d+(?:\.\d+)?)\s*,\s*(\d+(?:\.\d+)?)\s*(?:,[^,()]*)?\)$/i;

/** For ripples and shades. Leaves every colour alone that is neither hexadecimal nor in decimals. */
export function withAlpha<Color extends ColorValue>(color: Color, alpha: number): Color | string {
  if (typeof color !== "string") return color;
  if (HEX.test(color)) return translucentColor(color, alpha);
  const [, red, green, blue] = DECIMALS.exec(color) ?? [];
  return red ? `rgba(${red}, ${green}, ${blue}, ${alpha})` : color;
}
