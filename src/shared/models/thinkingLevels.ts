/** How hard a model thinks. "off" is never offered: leaving the choice to the model stands for it. */
import { type ThinkingLevel, ThinkingLevelSchema } from "@/contract/base/records";

const IN_ORDER = ThinkingLevelSchema.options;

/** What a server of one's own offers while its model is said to think. */
export const COMPATIBLE_THINKING_LEVELS = IN_ORDER.filter((level) => level !== "off");

/**
 * Moves a stored level to the next stronger one that the model knows, or else to the next weaker.
 * Nothing known about the model (`supported` is absent) leaves the level as it is.
 */
export function clampCatalogThinkingLevel(
  level: ThinkingLevel | null | undefined,
  supported: readonly ThinkingLevel[] | undefined,
): ThinkingLevel | null {
  if (!level || level === "off") return null;
  if (!supported) return level;
  const at = IN_ORDER.indexOf(level);
  if (at < 0) return null;
  const isUsable = (each: ThinkingLevel) => each !== "off" && supported.includes(each);
  const weaker = IN_ORDER.slice(0, at).reverse();
  return IN_ORDER.slice(at).find(isUsable) ?? weaker.find(isUsable) ?? null;
}
