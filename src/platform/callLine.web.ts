import type { CallLine } from "./callLine";

/** Browsers do that by themselves. */
export const callLine: CallLine = { open: async () => {}, close: async () => {} };
