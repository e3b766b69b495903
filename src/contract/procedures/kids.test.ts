import { kids } from "./kids";

const consent = { version: "v", attestedAdult: true, deepseekDirect: false };
const child = { name: "Lia", birthYear: 2016, avatarId: "onca", colorKey: "#fff" };
const create = { ...child, guardianConsent: consent };
const patch = (patch: object) => ({ profileId: "p", expectedVersion: 0, patch });
const photo = (letters: number) => ({ mimeType: "image/png", imageBase64: "a".repeat(letters) });
const report = { category: "other" };

test.each([
  ["a name within its blanks", kids.profile.create, { ...create, name: ` ${"a".repeat(24)} ` }],
  ["a change of nothing", kids.controls.update, patch({})],
  ["one switch alone", kids.controls.update, patch({ features: { web: true } })],
  ["the longest day", kids.controls.update, patch({ dailyLimitMinutes: 480 })],
  ["the alerts of all children", kids.alerts.list, {}],
  ["a note of blanks", kids.report.channel.child.create, { ...report, note: " ".repeat(501) }],
  ["the largest photo", kids.homework.upload, photo(6_000_000)],
])("accepts %s", (_, procedure, input) => {
  expect(procedure["~orpc"].inputSchema?.safeParse(input).error).toBeUndefined();
});

test.each([
  ["a name of blanks", kids.profile.create, { ...create, name: "  " }],
  ["a name of 25 units", kids.profile.create, { ...create, name: `a${"🦊".repeat(12)}` }],
  ["a child without a guardian's consent", kids.profile.create, child],
  [
    "a guardian who is no adult",
    kids.profile.create,
    { ...create, guardianConsent: { ...consent, attestedAdult: false } },
  ],
  ["a PIN with a blank", kids.pin.verify, { pin: "12345 " }],
  ["a PIN with a line after it", kids.pin.verify, { pin: "123456\n" }],
  ["a parent who wants to see more", kids.controls.update, patch({ visibility: "full" })],
  ["a day of 14 minutes", kids.controls.update, patch({ dailyLimitMinutes: 14 })],
  ["an evening without an end", kids.controls.update, patch({ quietHours: { start: "21:00" } })],
  [
    "an hour of one digit",
    kids.controls.update,
    patch({ quietHours: { start: "21:00", end: "7:00" } }),
  ],
  [
    "a note that is too long",
    kids.report.channel.child.create,
    { ...report, note: "a".repeat(501) },
  ],
  ["a photo that is too large", kids.homework.upload, photo(6_000_001)],
  ["a message of blanks", kids.chat.send, { text: "  " }],
])("refuses %s", (_, procedure, input) => {
  expect(procedure["~orpc"].inputSchema?.safeParse(input).success).toBe(false);
});

test("activities are asked for a week unless the parent says otherwise", () => {
  const schema = kids.activity.list["~orpc"].inputSchema;
  expect(schema?.parse({ profileId: "p" })).toEqual({ profileId: "p", days: 7 });
});
