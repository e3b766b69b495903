/** Browsers read by the order of the page. */
export const readAsSeen = (_list: unknown) => {};
