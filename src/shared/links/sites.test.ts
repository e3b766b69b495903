import { hostSite, registrableDomain, sitesInText, urlSite } from "./sites";

test.each([
  ["a host below a site", "https://docs.example.co.uk:8443/x", "example.co.uk"],
  ["people who share a domain", "https://ana.github.io/", "ana.github.io"],
  ["a trailing point", "https://www.example.com./", "example.com"],
  ["a foreign host", "https://www.bücher.de", "xn--bcher-kva.de"],
  ["an IPv4 address", "http://127.0.0.1:3000/", "127.0.0.1"],
  ["an IPv6 address", "http://[::1]/", "[::1]"],
  ["a single name", "http://localhost/", "localhost"],
  ["another scheme", "ftp://example.com", undefined],
  ["no address", "example.com", undefined],
])("the site of %s", (_, url, site) => {
  expect(urlSite(url)).toBe(site);
});

test("a host alone has the site of its address", () => {
  expect(hostSite(" WWW.Example.com. ")).toBe("example.com");
  expect(hostSite("")).toBeUndefined();
});

test("what can be registered comes from the official list alone", () => {
  expect(registrableDomain("ana.github.io")).toBe("github.io");
  expect(registrableDomain("a.b.intranet")).toBeUndefined();
  expect(registrableDomain("127.0.0.1")).toBeUndefined();
});

test.each([
  [
    "addresses and names",
    "See https://a.example.com/x, or docs.github.com.",
    ["example.com", "github.com"],
  ],
  ["an address in brackets", "(https://example.com/)", ["example.com"]],
  ["e-mail", `ana.me@example.com, "b.com"@example.com`, []],
  ["what only looks like a name", "notes.md1 e.g. v1.2.3 a_b.com -c.com x.notatld", []],
  ["a name before a number", "example.com.123", ["example.com"]],
  ["a foreign name", "see bücher.de!", ["xn--bcher-kva.de"]],
])("sites in a text: %s", (_, text, sites) => {
  expect([...sitesInText(text)]).toEqual(sites);
});
