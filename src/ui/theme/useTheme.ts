/** Colours and styles inside screens, which are drawn again when the appearance changes. */
import "./keyboardUse";
import { useSyncExternalStore } from "react";
import type { ColorValue, PressableAndroidRippleConfig } from "react-native";
import { contrast } from "@/platform/reading";
import {
  getCachedAppearancePreference,
  mobileTokens,
  resolveMobileAppearance,
  subscribeAppearance,
} from "./appearanceStore";
import { translucentColor, withAlpha } from "./colors";

const snapshot = () =>
  [getCachedAppearancePreference(), resolveMobileAppearance(), contrast.isRaised()].join(":");
const useAppearanceSnapshot = () => useSyncExternalStore(subscribeAppearance, snapshot, snapshot);

export function useResolvedAppearance() {
  useAppearanceSnapshot();
  return resolveMobileAppearance();
}

export function useMobileTokens() {
  useAppearanceSnapshot();
  return mobileTokens();
}

/** By the factory that made them: every row of a list shares what the first one has made. */
const madeStyles = new WeakMap<() => unknown, { key: string; styles: unknown }>();

/** Give the same factory every time: it runs again only when the appearance changes. */
export function useThemedStyles<Styles>(factory: () => Styles): Styles {
  const key = useAppearanceSnapshot();
  const made = madeStyles.get(factory);
  if (made?.key === key) return made.styles as Styles;
  const styles = factory();
  madeStyles.set(factory, { key, styles });
  return styles;
}

/** Colours by what they are for. Each is read anew, so that it belongs to the current appearance. */
export const native = {
  get page() {
    return mobileTokens().background;
  },
  get fill() {
    return mobileTokens().muted;
  },
  get quietFill() {
    return mobileTokens().muted;
  },
  get fillPressed() {
    return mobileTokens().accent;
  },
  get separator() {
    return mobileTokens().border;
  },
  get label() {
    return mobileTokens().foreground;
  },
  get secondaryLabel() {
    return mobileTokens().mutedForeground;
  },
  get tertiaryLabel() {
    return mobileTokens().faintForeground;
  },
  get systemTertiaryLabel() {
    return translucentColor(mobileTokens().mutedForeground, 0.3);
  },
  get groupedPage() {
    return mobileTokens().background;
  },
  get groupedCell() {
    return mobileTokens().card;
  },
  /** What stands on a card, and has to be told from it: a field, a choice, a letter. */
  get inset() {
    return mobileTokens().background;
  },
};

/** The track of a switch that is on. */
export const systemGreen = (appearance: string) => (appearance === "dark" ? "#30D158" : "#34C759");

/** Drawn over the content, so that it shows on any background. */
export const androidRipple = (
  color: ColorValue = withAlpha(native.label, 0.12),
): PressableAndroidRippleConfig => ({ color, foreground: true });
