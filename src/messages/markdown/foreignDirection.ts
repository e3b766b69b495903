import { layoutDirection } from "@/platform/layoutDirection";

const RIGHT_TO_LEFT =
  /[\u0590-\u08FF\uFB1D-\uFDFF\uFE70-\uFEFF\u{10800}-\u{10FFF}\u{1E800}-\u{1EFFF}]/u;

/**
 * The direction of a text that reads the other way than the app, judged by its first letter.
 * Nothing for all others.
 */
export function foreignDirection(text: string): "ltr" | "rtl" | undefined {
  const [letter = ""] = /\p{L}/u.exec(text) ?? [];
  const direction = RIGHT_TO_LEFT.test(letter) ? "rtl" : "ltr";
  const own = layoutDirection.isRightToLeft() ? "rtl" : "ltr";
  return direction === own ? undefined : direction;
}
