/** How hard a model thinks. "off" is never offered: leaving the choice to the model stands for it. */
import type { ThinkingLevel } from "@/contract/base/records";
import { THINKING_LEVELS } from "@/contract/base/thinkingLevels";

/** What a server of one's own offers while its model is said to think. */
export const COMPATIBLE_THINKING_LEVELS = THINKING_LEVELS.filter((level) => level !== "off");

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
  const at = THINKING_LEVELS.indexOf(level);
  if (at < 0) return null;
  const isUsable = (each: ThinkingLevel) => each !== "off" && supported.includes(each);
  const weaker = THINKING_LEVELS.slice(0, at).reverse();
  return THINKING_LEVELS.slice(at).find(isUsable) ?? weaker.find(isUsable) ?? null;
}
