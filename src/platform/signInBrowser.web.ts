import type { SignInBrowser } from "./signInBrowser";

const LOOK_AGAIN_MS = 300;

/**
 * A window of its own. No page can follow the app's links, so the local server's last page posts the
 * link to the one that opened it.
 */
export const signInBrowser: SignInBrowser = {
  open(address, callback) {
    const page = window.open(address, "tuvi-sign-in", "popup,width=480,height=720");
    if (!page) throw new Error("The browser keeps the window closed");
    const server = new URL(address).origin;
    return new Promise((resolve) => {
      const finish = (link?: string) => {
        removeEventListener("message", receive);
        clearInterval(watch);
        page.close();
        resolve(link);
      };
      const receive = ({ origin, data }: MessageEvent) => {
        const isLink = typeof data === "string" && data.startsWith(callback);
        if (origin === server && isLink) finish(data);
      };
      addEventListener("message", receive);
      const watch = setInterval(() => page.closed && finish(), LOOK_AGAIN_MS);
    });
  },
};
