/** A name without capitals, spaces and signs. Names in other scripts may leave nothing at all. */
export const plainName = (name: string): string => name.toLowerCase().replace(/[^a-z0-9]+/g, "");
