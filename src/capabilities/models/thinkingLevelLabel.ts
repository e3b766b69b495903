import type { t as translate } from "@/i18n/translate";

/** A level that the app doesn't know yet reads as the service writes it. */
export function thinkingLevelLabel(level: string, t: typeof translate): string {
  switch (level) {
    case "minimal":
      return t("Minimal");
    case "low":
      return t("Low");
    case "medium":
      return t("Medium");
    case "high":
      return t("High");
    case "xhigh":
      return t("Extra high");
    case "max":
      return t("Max");
    default:
      return level.charAt(0).toUpperCase() + level.slice(1);
  }
}
