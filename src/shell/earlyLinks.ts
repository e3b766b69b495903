/**
 * Links that come while the app still starts. The router can open none before its screens stand, and it
 * begins to listen only then: what came shortly before, nobody else hears.
 */
import { type Href, router } from "expo-router";
import { links } from "@/platform/links";
import { openChatOnce } from "@/ui/navigation/openChatOnce";
import { systemPath } from "./systemPath";

type SystemLink = Parameters<typeof systemPath>[0];

let unheard: string | undefined;
let stopListening = () => {};
let tellScreens = () => {};
let screensStand: Promise<void>;

function awaitScreens() {
  stopListening();
  stopListening = links.onIncoming((link) => {
    unheard = link;
  });
  screensStand = new Promise((resolve) => {
    tellScreens = resolve;
  });
}
awaitScreens();

/** What the router is to open for a link that it has heard. */
export async function takeLink(link: SystemLink) {
  if (link.path === unheard) unheard = undefined;
  if (!link.initial) await screensStand;
  return systemPath(link, openChatOnce);
}

/** Gives what to do once the screens are gone: Android may make them anew while the app goes on. */
export function noteScreens() {
  tellScreens();
  // The router's own effects run after those of its screens.
  const timer = setTimeout(async () => {
    stopListening();
    const path = unheard && (await takeLink({ path: unheard, initial: false }));
    if (path) router.navigate(path as Href);
  });
  return () => {
    clearTimeout(timer);
    awaitScreens();
  };
}
