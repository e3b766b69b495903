import type { PhoneCall } from "./phoneCall";

/** Browsers don't tell. */
export const phoneCall: PhoneCall = { get: () => false, subscribe: () => () => {} };
