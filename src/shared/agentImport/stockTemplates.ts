/**
 * Knows the texts with which the agent tools begin, so that an import doesn't take them for the
 * user's own. Only fingerprints are kept: a hash, and the length in bytes.
 *
 * Most are still missing: both tools have shipped some seventy such texts, and only those below are
 * known here. The others are offered as the user's own until their fingerprints are taken from what the
 * tools ship.
 */

const OPENCLAW_TEMPLATES: ReadonlyMap<string, readonly string[]> = new Map([
  ["SOUL.md", ["66fe660b:231", "82870d3:1786"]],
  ["AGENTS.md", ["2070d0:6398", "9a6d39a5:8622"]],
  ["USER.md", ["9eb15e46:108"]],
  ["IDENTITY.md", ["a1d6223f:67"]],
]);
const HERMES_PERSONAS = ["6b620b40:315"];

export function isOpenClawDefault(fileName: string, text: string): boolean {
  const templates = OPENCLAW_TEMPLATES.get(fileName);
  return templates?.includes(fingerprint(withoutFrontMatter(text))) ?? false;
}

export const isHermesDefault = (text: string): boolean =>
  HERMES_PERSONAS.includes(fingerprint(text));

/** The same for texts that differ only in their white space. */
export function fingerprint(text: string): string {
  const bytes = new TextEncoder().encode(text.replace(/\s+/g, " ").trim());
  const hash = bytes.reduce((value, byte) => Math.imul(value ^ byte, 16_777_619), 2_166_136_261);
  return `${(hash >>> 0).toString(16)}:${bytes.length}`;
}

function withoutFrontMatter(text: string): string {
  const plain = text.replace(/^\uFEFF/, "").replace(/\r\n?/g, "\n");
  const end = plain.startsWith("---\n") ? plain.indexOf("\n---\n", "---\n".length) : -1;
  return end === -1 ? plain : plain.slice(end + "\n---\n".length);
}
