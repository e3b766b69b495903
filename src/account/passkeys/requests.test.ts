import { activateUiLocale } from "@/i18n/activeLocale";
import { refusalText } from "./requests";

test.each([
  [500, { message: "User not found" }, "Das Konto zu diesem Passkey gibt es nicht mehr."],
  [401, { code: "PASSKEY_NOT_FOUND" }, "Diesen Passkey gibt es nicht mehr."],
])("%s %j is said in the user's language", async (status, body, text) => {
  await activateUiLocale("de");
  expect(refusalText({ response: new Response(null, { status }), body })).toBe(text);
});
