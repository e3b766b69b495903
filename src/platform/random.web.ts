import type { Random } from "./random";

const bytes = (count: number) => crypto.getRandomValues(new Uint8Array(count));

/** Browsers offer `randomUUID` only on secure pages; a phone that opens the dev server has none. */
function uuid(): string {
  const hex = Array.from(bytes(16), (byte, at) => {
    const marked = at === 6 ? (byte & 0x0f) | 0x40 : at === 8 ? (byte & 0x3f) | 0x80 : byte;
    return marked.toString(16).padStart(2, "0");
  }).join("");
  return hex.replace(/^(.{8})(.{4})(.{4})(.{4})/, "$1-$2-$3-$4-");
}

export const random: Random = { uuid, bytes };
