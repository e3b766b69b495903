/*
 * Draws a document symbol in the secondary label colour, at size 15 unless told otherwise.
 */
import { NativeSymbol } from "@/ui/controls/NativeSymbol";
import { native, useMobileTokens } from "@/ui/theme/useTheme";

/** Marks a skill in lists. */
export function SkillSymbol({ size = 15 }: { size?: number }) {
  useMobileTokens();
  return <NativeSymbol android="document-text-outline" size={size} color={native.secondaryLabel} />;
}
