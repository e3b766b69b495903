/*
 * Checks matching, snippets, the links found in a text, and escaping for database patterns. The
 * odd inputs are letters whose length changes in lower case and characters of two units.
 */
import { extractLinksFromText } from "../service/extractLinksFromText";
import { escapeJsonSearchWildcards, matchesSearchQuery, snippetAroundMatch } from "./searchText";

test("a query of spaces matches nothing, and case and missing texts don't matter", () => {
  expect(matchesSearchQuery("  ", "", "a")).toBe(false);
  expect(matchesSearchQuery(" nora ", undefined, "Ask NORA")).toBe(true);
});

// A snippet begins 40 units before the match. "İ" takes two units in lower case, so the match is
// found at 100 but stands at 50, and 40 letters remain before it.
test.each([
  ["near the start", `Ask Nora ${"x".repeat(200)}`, `Ask Nora ${"x".repeat(111)}…`],
  ["near the end", `${"x".repeat(200)} Nora`, `…${"x".repeat(39)} Nora`],
  ["after letters that grow in lower case", `${"İ".repeat(50)}Nora`, `…${"İ".repeat(40)}Nora`],
  ["where the cut would split a character", `😀${"x".repeat(39)}Nora`, `😀${"x".repeat(39)}Nora`],
])("a snippet shows the match %s", (_, text, snippet) => {
  expect(snippetAroundMatch(text, "nora")).toBe(snippet);
});

test.each([
  ["in brackets, at the end of a sentence", "(see https://a.b/c).", ["https://a.b/c"]],
  ["with a pair of its own", "https://a.b/c_(d)!", ["https://a.b/c_(d)"]],
  ["joined by a bracket", "[x](https://a.b)https://c.d", ["https://a.b", "https://c.d"]],
  ["joined by nothing", "https://a.bhttps://c.d", ["https://a.bhttps://c.d"]],
  ["twice", "HTTP://a.b, HTTP://a.b", ["HTTP://a.b"]],
])("links %s", (_, text, links) => {
  expect(extractLinksFromText(text)).toEqual(links);
});

test("what was typed stands for itself in a pattern over JSON", () => {
  // JSON puts one backslash before the quote, and the pattern's escaping doubles it.
  expect(escapeJsonSearchWildcards('50%_"')).toBe('50\\%\\_\\\\"');
});
