/** Keeps a web page that a bot has written from reaching anything but itself. */

/** Its own scripts, styles, pictures and fonts; nothing from elsewhere, and no way out. */
export const SANDBOXED_ARTIFACT_CSP =
  "default-src 'none'; script-src 'unsafe-inline'; style-src 'unsafe-inline'; img-src data:; font-src data:; form-action 'none'; base-uri 'none'";

const POLICY = `<meta http-equiv="Content-Security-Policy" content="${SANDBOXED_ARTIFACT_CSP}">`;
/** What counts as white space in HTML, and no more: before another letter, the type isn't one. */
const DOCTYPE = /^[\t\n\f\r ]*<!doctype[\t\n\f\r ]+html[\t\n\f\r ]*>/i;

/** Only the document's type may stand before the policy: whatever comes first isn't bound by it. */
export function withSandboxedArtifactCsp(html: string): string {
  const doctype = DOCTYPE.exec(html)?.[0];
  if (doctype === undefined) return `<!DOCTYPE html>${POLICY}${html}`;
  return doctype + POLICY + html.slice(doctype.length);
}
