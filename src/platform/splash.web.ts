import type { Splash } from "./splash";

/** A page has none. */
export const splash: Splash = { hold: async () => {}, hide: async () => {} };
