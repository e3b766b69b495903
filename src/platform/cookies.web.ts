import type { Cookies } from "./cookies";

/** Browsers keep both headers from pages. The local server repeats them under other names. */
export const cookies: Cookies = {
  setBy: ({ headers }) => headers.get("x-set-cookie") ?? "",
  header: (cookie) => ({ "x-cookie": cookie }),
};
