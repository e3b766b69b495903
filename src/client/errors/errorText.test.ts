import { activateUiLocale } from "@/i18n/activeLocale";
import { authErrorText } from "./authErrorText";
import { errorText } from "./errorText";

beforeAll(() => activateUiLocale("de"));
afterAll(() => activateUiLocale("en"));

test.each([
  ["a sentence that the tables know", "Message not found", "Nachricht nicht gefunden"],
  ["one that they don't", "The moon is full.", "The moon is full."],
  [
    "one about addresses",
    "Base URL must use http or https",
    "Gib eine ganze Adresse ein, die mit http:// oder https:// beginnt.",
  ],
  ["that a bot is gone", "Tuvi not found", "Bot nicht gefunden"],
  ["what it can't read", "Invalid frontmatter line: x", "Ungültige Zeile im Kopf von SKILL.md: x"],
  ["the bare name of a status", "Not Found", "Ging nicht"],
  ["another one", "Payload Too Large", "Ging nicht"],
  ["an ended session", "Unauthorized", "Deine Sitzung ist abgelaufen"],
])("the server says %s", (_, message, shown) => {
  expect(errorText(new Error(message), "Ging nicht")).toBe(shown);
});

test.each([
  ["INVALID_PASSWORD", "Invalid password", "Das Passwort stimmt nicht"],
  ["INVALID_REDIRECT_URL", "Invalid redirectURL", "Ging nicht"],
  ["PASSWORD_TOO_SHORT", "Password too short", "Das Passwort braucht mindestens 8 Zeichen"],
])("signing in fails with %s", (code, message, shown) => {
  expect(authErrorText({ code, message }, "Ging nicht")).toBe(shown);
});
