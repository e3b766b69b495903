import {
  isIdentifierLabel,
  type LoginFieldInput,
  loginCardFields,
  loginText,
} from "./websiteLogin";
import {
  decodeLoginSecret,
  encodeLoginSecret,
  LoginSecretValue,
  loginAnswerValue,
} from "./websiteLoginSchemas";

const field = (label: string, value = "x", hidden = false): LoginFieldInput => ({
  label,
  value,
  hidden,
});
const numbered = (count: number, value?: string) =>
  Array.from({ length: count }, (_, at) => field(`L${at}`, value));

test("a login is stored as short text, with hidden values exactly as typed", () => {
  const typed = { fields: [field(" Username ", " ada "), field("Password", "  ", true)] };
  const stored =
    '{"fields":[{"label":"Username","value":"ada","hidden":false},{"label":"Password","value":"  ","hidden":true}]}';
  expect(encodeLoginSecret(typed)).toBe(stored);
  expect(loginText(typed.fields)).toBe(stored);
  expect(encodeLoginSecret(decodeLoginSecret(stored))).toBe(stored);
});

test.each<[string, LoginFieldInput[], object]>([
  ["a shown value of blanks", [field("A", " ")], { message: "Enter a value" }],
  [
    "labels that look alike",
    [field(" PIN"), field("pin ")],
    { message: "Give each field a different label" },
  ],
  ["a label too long", [field("l".repeat(65))], { path: ["fields", 0, "label"] }],
  ["no fields", [], { path: ["fields"] }],
  ["nine fields", numbered(9), { path: ["fields"] }],
  ["more than fits", numbered(8, "v".repeat(4096)), { message: "This login is too long" }],
])("refuses %s", (_, fields, issue) => {
  const { error } = LoginSecretValue.safeParse({ fields });
  expect(error?.issues).toEqual([expect.objectContaining(issue)]);
  expect(loginText(fields)).toBeUndefined();
});

test("a login that was stored as name and password is read as two fields", () => {
  expect(decodeLoginSecret('{"username":" ada ","password":"p"}')).toEqual({
    fields: [field("Username", " ada "), field("Password", "p", true)],
  });
  expect(() => decodeLoginSecret('{"username":"","password":"p"}')).toThrow();
});

test.each([
  "Username",
  "E-mail address",
  "Phone number",
  "ID No.",
  "Customer #",
  "ｕｓｅｒ",
  "ת.ז.",
  "מספר תעודת זהות",
  "הטלפון",
])("%s is shown while it is typed", (label) => {
  expect(isIdentifierLabel(label)).toBe(true);
});

test.each([
  "Password",
  "Last 4 digits",
  "Last 4 digits of SSN",
  "Phone (+1)",
  "User 🔑",
  "123",
  "",
])("'%s' is hidden while it is typed", (label) => {
  expect(isIdentifierLabel(label)).toBe(false);
});

test("a card shows names and hides the rest", () => {
  expect(loginCardFields()).toEqual([field("Username", ""), field("Password", "", true)]);
  expect(loginCardFields(["Email", "Code"])).toEqual([field("Email", ""), field("Code", "", true)]);
});

type Answer = Parameters<typeof loginAnswerValue>[1];
const login = { fields: [field("Email", "a"), field("Password", "p", true)] };

test.each<[string, string[] | undefined, Answer, LoginSecretValue | undefined]>([
  [
    "name and password",
    undefined,
    { answer: "p", username: "ada" },
    { fields: [field("Username", "ada"), field("Password", "p", true)] },
  ],
  ["the fields asked for", ["Email", "Password"], { answer: "", ...login }, login],
  [
    "name and password in place of them",
    ["Email", "Password"],
    { answer: "p", username: "a" },
    undefined,
  ],
  ["fields and a text besides", ["Email", "Password"], { answer: "p", ...login }, undefined],
  ["labels in another case", ["email", "password"], { answer: "", ...login }, undefined],
  ["too few fields", ["Email", "Password", "PIN"], { answer: "", ...login }, undefined],
  ["a text alone", undefined, { answer: "p" }, undefined],
])("an answer with %s", (_, labels, answer, value) => {
  expect(loginAnswerValue(labels, answer)).toEqual(value);
});
