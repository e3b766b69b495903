/** Lets the rest of the app leave the settings, whose screens lie in a stack of their own. */
import type { Href } from "expo-router";
import { unsavedScreens } from "./unsavedScreens";

type Close = () => void;

let closeMounted: Close | undefined;

/** Gives the function that takes the closer back, unless a newer sheet has put in its own. */
export function registerSettingsSheet(close: Close): () => void {
  closeMounted = close;
  return () => {
    if (closeMounted === close) closeMounted = undefined;
  };
}

interface SheetNavigation {
  canGoBack(): boolean;
  goBack(): void;
  dispatch(action: { type: "REPLACE"; payload: { name: string } }): void;
}

/** Takes the navigation of the stack in which the whole sheet is one screen. */
export const settingsSheetCloser = (navigation: SheetNavigation) => () => {
  if (navigation.canGoBack()) navigation.goBack();
  else navigation.dispatch({ type: "REPLACE", payload: { name: "index" } });
};

/** What somebody is writing there stays open, below whatever comes over it. */
export function closeSettingsSheet() {
  if (unsavedScreens.size === 0) closeMounted?.();
}

export function openFromSettingsSheet(router: { push(href: Href): void }, href: Href) {
  closeSettingsSheet();
  router.push(href);
}

const SETTINGS_SCREENS = [
  "support",
  "feedback",
  "about",
  "sessions",
  "support-ticket",
  "account",
  "ai-data-sharing",
  "approvals",
  "archived-bots",
  "change-password",
  "legal-notices",
  "integration-setup",
  "integrations",
  "messaging",
  "language",
  "models",
  "plugin",
  "signup-survey",
  "skill",
  "skills",
  "space",
  "team-conversation",
  "vault",
  "voice",
  "wallet",
  "kids",
  "kids-add",
  "kids-pin",
  "kids-profile",
] as const;

/** The last three belong to what opens them: a link to one of them leads out of the settings. */
export type SettingsScreen =
  (typeof SETTINGS_SCREENS)[number] | "model-picker" | "model-connection" | "secret";

/** The screen that a link or path names: its first segment, whatever its scheme. */
export function linkScreen(link: string): string {
  const path = link.replace(/^[a-z][a-z0-9+.-]*:\/\//i, "").replace(/^\/+/, "");
  return path.split(/[/?#]/, 1)[0] ?? "";
}

export const isSettingsLink = (link: string) =>
  SETTINGS_SCREENS.some((name) => name === linkScreen(link));
