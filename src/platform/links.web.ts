import type { Links } from "./links";

/** Web pages open in a new tab, so that the app stays. Without a page nothing opens. */
const canOpen = (url: string) => /^(https?|mailto|tel):/i.test(url);

export const links: Links = {
  open: async (url) => {
    if (!canOpen(url)) throw new Error("No app opens this link.");
    if (typeof document === "undefined") return;
    const link = document.createElement("a");
    link.href = url;
    link.rel = "noopener noreferrer";
    if (/^http/i.test(url)) link.target = "_blank";
    link.click();
  },
  canOpen: async (url) => canOpen(url),
  openSettings: async () => {},
  onIncoming: () => () => {},
};
