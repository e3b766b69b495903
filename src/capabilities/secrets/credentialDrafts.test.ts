import {
  type CredentialDraft,
  credentialNameProblem,
  draftDestination,
  draftReady,
  EMPTY_DRAFT,
  type SecretDraft,
  siteOrigin,
  type VaultEntry,
  withCredential,
} from "./credentialDrafts";

test.each<[string, CredentialDraft["type"], string | undefined]>([
  ["a", "bearer", undefined],
  ["", "bearer", undefined],
  ["1key", "bearer", "invalid"],
  ["Key", "bearer", "invalid"],
  ["path", "command", "reserved"],
  ["ld-preload", "command", "reserved"],
  ["path", "bearer", undefined],
])("the name %j of a %s has the problem %s", (name, type, problem) => {
  expect(credentialNameProblem({ name, type })).toBe(problem);
});

const typed = (part: Partial<CredentialDraft>) => ({ ...EMPTY_DRAFT, name: "shop", ...part });
const field = (label: string, value: string, hidden = true) => ({ id: 0, label, value, hidden });
const secret = (...fields: SecretDraft["fields"]) => ({ value: " ", fields });

test.each<[string, CredentialDraft, SecretDraft, boolean]>([
  ["a token without a site", typed({}), secret(), false],
  ["a token with one", typed({ origin: "https://a.example" }), secret(), true],
  ["a command variable, which needs none", typed({ type: "command" }), secret(), true],
  [
    "a user name of blanks",
    typed({ type: "basic", origin: "https://a.example", basicUsername: " " }),
    secret(),
    false,
  ],
  [
    "a header that says how to read the request",
    typed({ type: "header", origin: "https://a.example", headerName: "Cookie" }),
    secret(),
    false,
  ],
  [
    "a user name with a colon",
    typed({ type: "basic", origin: "https://a.example", basicUsername: "a:b" }),
    secret(),
    false,
  ],
  [
    "a login with one label twice",
    typed({ type: "login", origin: "https://a.example" }),
    secret(field("Password", "a"), field(" password ", "b")),
    false,
  ],
  [
    "a login whose hidden field is a blank",
    typed({ type: "login", origin: "https://a.example" }),
    secret(field("Password", " ")),
    true,
  ],
])("%s", (_, draft, value, isReady) => {
  expect(draftReady(draft, value)).toBe(isReady);
});

test.each([
  ["a site", "https://shop.example", "https://shop.example"],
  ["one of its pages", " https://shop.example/login?next=%2F#top ", "https://shop.example"],
  ["a host alone", "shop.example:8443/login", "https://shop.example:8443"],
  ["a site without encryption", "http://shop.example/", "https://shop.example"],
  ["a machine at home", "http://192.168.1.5:8123/", "http://192.168.1.5:8123"],
  [
    "an address with a password",
    "https://ana:secret@shop.example",
    "https://ana:secret@shop.example",
  ],
  ["an e-mail address", "ana@shop.example", "ana@shop.example"],
  ["another scheme", "ftp://shop.example", "ftp://shop.example"],
])("the site of %s", (_, typed, origin) => {
  expect(siteOrigin(typed)).toBe(origin);
});

test("a command variable belongs to no site, whatever was typed before", () => {
  const draft = typed({ type: "command", origin: "https://a.example" });
  expect(draftDestination(draft)).toEqual({ name: "shop", auth: { type: "command" } });
});

test("a replaced credential keeps its place", () => {
  const entry = (name: string, updatedAt = "") => ({ name, updatedAt }) as VaultEntry;
  const after = withCredential([entry("a"), entry("b")], entry("a", "now"));
  expect(after).toEqual([entry("a", "now"), entry("b")]);
});
