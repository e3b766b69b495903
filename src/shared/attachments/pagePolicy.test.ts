/*
 * Checks that the policy comes right after a leading doctype, or else at the very front behind a
 * new one.
 */
import { SANDBOXED_ARTIFACT_CSP, withSandboxedArtifactCsp } from "./pagePolicy";

const policy = `<meta http-equiv="Content-Security-Policy" content="${SANDBOXED_ARTIFACT_CSP}">`;

// In the last two rows the page's own doctype stays where it was, behind the policy, and so does
// the script.
test.each([
  ["after the document's type", " \n<!DOCTYPE  HTML ><p>", ` \n<!DOCTYPE  HTML >${policy}<p>`],
  ["before everything else", "<p>", `<!DOCTYPE html>${policy}<p>`],
  [
    "before a comment that only looks like one",
    "<!-- --><!doctype html><script>",
    `<!DOCTYPE html>${policy}<!-- --><!doctype html><script>`,
  ],
  [
    "before a letter that only looks like white space",
    "\u00A0<!doctype html><script>",
    `<!DOCTYPE html>${policy}\u00A0<!doctype html><script>`,
  ],
])("the policy stands %s", (_, html, bound) => expect(withSandboxedArtifactCsp(html)).toBe(bound));
