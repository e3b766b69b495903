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

type Pathname = Extract<Href, { pathname: string }>["pathname"];
type SettingsPath = Extract<Pathname, `/(settings)/${string}`>;
/** Each file in `app/(settings)`, as the router has made types of them. */
export type SettingsScreen = SettingsPath extends `/(settings)/${infer Name}` ? Name : never;

/** Whether a link leads to the screen within the settings. Some belong to what opens them. */
const SETTINGS_SCREENS: Record<SettingsScreen, boolean> = {
  support: true,
  feedback: true,
  about: true,
  sessions: true,
  "support-ticket": true,
  account: true,
  "ai-data-sharing": true,
  approvals: true,
  "archived-bots": true,
  "change-password": true,
  "legal-notices": true,
  "integration-setup": true,
  integrations: true,
  messaging: true,
  language: true,
  models: true,
  plugin: true,
  "signup-survey": true,
  skill: true,
  skills: true,
  space: true,
  "team-conversation": true,
  vault: true,
  voice: true,
  wallet: true,
  kids: true,
  "kids-add": true,
  "kids-pin": true,
  "kids-profile": true,
  "model-picker": false,
  "model-connection": false,
  secret: false,
};

/** The screen that a link or path names: its first segment, whatever its scheme. */
export function linkScreen(link: string): string {
  const path = link.replace(/^[a-z][a-z0-9+.-]*:\/\//i, "").replace(/^\/+/, "");
  return path.split(/[/?#]/, 1)[0] ?? "";
}

export const isSettingsLink = (link: string) =>
  (SETTINGS_SCREENS as Record<string, boolean>)[linkScreen(link)] === true;
