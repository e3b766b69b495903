/** Browsers tell no more than the kind of machine. */
export const deviceName: string = globalThis.navigator?.platform ?? "";
