import type { Http } from "./http";
import { transport } from "./transport";

/** A page can't empty the browser's cache, so nothing is put there in the first place. */
export const http: Http = {
  fetch: transport((url, init) => fetch(url, { cache: "no-store", ...init })),
  clearCache: () => {},
};
