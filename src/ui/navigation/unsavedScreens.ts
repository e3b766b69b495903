/** Those that hold something which is neither saved nor sent. */
export const unsavedScreens = new Set<object>();
