/** How many bytes a text takes in a file or on the wire. */
export const byteLength = (text: string): number => new TextEncoder().encode(text).length;
