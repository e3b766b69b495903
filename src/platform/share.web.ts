import { fileNameIn } from "./place";
import type { IncomingItem, Share } from "./share";

/**
 * Desktop browsers have no share sheet, so what is shared is downloaded. Shared content comes in as
 * browsers hand it to an installed page: in the address, as in `/share?text=…&url=…`.
 */
const page = typeof document === "undefined" ? null : document;

function download(href: string, name: string) {
  const link = page?.createElement("a");
  if (link) Object.assign(link, { href, download: name }).click();
}

async function shareText(text: string) {
  const address = URL.createObjectURL(new Blob([text], { type: "text/plain" }));
  download(address, "tuvi.txt");
  // The download begins after the click has been handled.
  setTimeout(() => URL.revokeObjectURL(address), 60_000);
}

function incoming(): IncomingItem[] {
  const shared = new URLSearchParams(page?.location.pathname === "/share" ? location.search : "");
  return (["text", "url"] as const).flatMap((kind) =>
    shared.getAll(kind).map((value) => ({ value, kind, mimeType: null })),
  );
}

export const share: Share = {
  isAvailable: async () => page !== null,
  file: async (uri) => download(uri, fileNameIn(uri)),
  text: shareText,
  incoming,
  clearIncoming: () => {
    if (incoming().length > 0) history.replaceState(history.state, "", "/share");
  },
  linkHost: "expo-sharing",
};
