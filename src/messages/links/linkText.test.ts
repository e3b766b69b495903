import { linkLabel, markdownLinkDisplayParts, plainTextLinkParts } from "./linkText";

const path = "/abcdefghijklmnopqrstuvwxyz0123456789";
test.each([
  ["words of its own", "the docs", "https://example.com/a", "the docs"],
  [
    "its address",
    "https://www.Example.com/a/?q=1#x",
    "https://www.example.com/a/?q=1#x",
    "example.com/a",
  ],
  ["its address without a scheme", "example.com/", "http://example.com", "example.com"],
  [
    "an address in escapes",
    "https://example.com/größe",
    "https://example.com/gr%C3%B6%C3%9Fe",
    "example.com/größe",
  ],
  [
    "an escape that can't be read",
    "https://example.com/%E0",
    "https://example.com/%E0",
    "example.com/%E0",
  ],
  ["another address", "https://bank.example", "https://evil.example", "https://bank.example"],
  [
    "a long path",
    `https://short.test${path}`,
    `https://short.test${path}`,
    `short.test${path.slice(0, 29)}…`,
  ],
  [
    "a long host",
    `https://${"a".repeat(30)}${path}`,
    `https://${"a".repeat(30)}${path}`,
    `${"a".repeat(30)}${path.slice(0, 11)}…`,
  ],
  [
    "a cut within a character",
    `https://${"a".repeat(40)}/123456789😀😀`,
    `https://${"a".repeat(40)}/123456789😀😀`,
    `${"a".repeat(40)}/123456789…`,
  ],
  ["mail", "ana@example.com", "mailto:ana@example.com", "ana@example.com"],
])("a link that shows %s", (_, text, target, label) => {
  expect(linkLabel(text, target)).toBe(label);
});

test("the host stands out from an address, whoever is named before it", () => {
  expect(markdownLinkDisplayParts("https://bank.example:x@evil.example/a?b")).toEqual({
    before: "https://bank.example:x@",
    host: "evil.example",
    after: "/a?b",
  });
  expect(markdownLinkDisplayParts("mailto:a@b.example")).toBeUndefined();
});

/** Links in pointed brackets. */
const marked = (text: string) =>
  plainTextLinkParts(text)
    .map((part) => (part.type === "link" ? `<${part.href}>` : part.value))
    .join("");

test.each([
  ["a sentence", "See https://a.example/x, or not.", "See <https://a.example/x>, or not."],
  [
    "brackets",
    "(https://a.example/x_(y)) [http://b.example]",
    "(<https://a.example/x_(y)>) [<http://b.example>]",
  ],
  ["a sentence without spaces", "请看https://a.example/x。谢谢", "请看<https://a.example/x>。谢谢"],
  ["a quoted address", `"https://a.example"`, `"<https://a.example>"`],
  ["mail", "write ana.b@mail.example.com.", "write <mailto:ana.b@mail.example.com>."],
  [
    "what is no link",
    "notes.md //a.example ftp://a.example https:// javascript:x @ana a@b",
    "notes.md //a.example ftp://a.example https:// javascript:x @ana a@b",
  ],
  ["nothing", "", ""],
])("links in %s", (_, text, result) => {
  expect(marked(text)).toBe(result);
});
