import type { Headset } from "./headset";

/** Browsers don't tell. */
export const headset: Headset = { onLost: () => () => {} };
