/** Where the app itself came from. Only a browser has such a place: on a phone, nothing tells. */
export const pageAddress = (): string => "";
