import { expect, test } from "./test";

test("Back answers a question with its Cancel, and opens no other screen", async ({ phone }) => {
  phone.start();
  await phone.press("Delete section");
  await phone.sees("Cancel");
  await phone.back();
  await phone.seesNo("Cancel");
  expect(phone.screens()).toEqual(["index"]);
  await phone.press("Delete section");
  await phone.press("Delete");
  await phone.seesNo("Delete section");
});

test("Back asks before it throws a letter to support away", async ({ phone }) => {
  phone.start();
  await phone.press("Account");
  await phone.press("Talk to support");
  await phone.type("Message", "Where are they?");
  await phone.back();
  await phone.press("Cancel");
  await phone.sees("Where are they?");
  await phone.back();
  await phone.press("Discard");
  await phone.sees("Talk to support");
});

for (const [what, page, field] of [
  ["a letter's subject", "support", "Subject"],
  ["the name of a new space", "new-space", "Name"],
  ["a name for a group that hasn't been read", "group-settings", "Name"],
  ["the name of a new child", "kids-add", "Nome da criança"],
] as const)
  test(`Back asks before it throws ${what} away`, async ({ phone }) => {
    phone.start();
    await phone.sees(/^Otto, /);
    await phone.open(page);
    await phone.type(field, "Half a wo");
    await phone.back();
    await phone.press("Discard");
    await phone.sees(/^Otto, /);
  });

test("who closes an app's page without allowing anything can try again at once", async ({
  phone,
}) => {
  phone.start();
  await phone.press("Nora");
  await phone.type("Message Nora", "connect");
  await phone.press("Send");
  await phone.press(/^Authorize /);
  await phone.sees("Waiting…");
  await phone.browses();
  await phone.leave();
  await phone.comeBack();
  await phone.seesNo("Waiting…");
});

test("Back asks before a provider's key is lost", async ({ phone }) => {
  phone.start();
  await phone.press("Account");
  await phone.press("Models");
  await phone.press("Add provider");
  await phone.press("Example");
  await phone.back();
  await phone.press("Add provider");
  await phone.press("Example");
  await phone.type("API key", "tuvi-model-key");
  await phone.back();
  await phone.press("Discard");
  await phone.sees("Add provider");
});

test("Back asks before a skill is lost whose saving may still fail", async ({ phone }) => {
  phone.start();
  await phone.press("Account");
  await phone.press("Skills");
  await phone.press("New skill");
  await phone.type("SKILL.md", "Begin left.");
  phone.network.state = "silent";
  await phone.press("Save");
  await phone.back();
  await phone.press("Cancel");
  await phone.sees("Begin left.");
});

test("Back and the header's arrow ask before they close a form among the apps", async ({
  phone,
}) => {
  phone.start();
  await phone.press("Account");
  await phone.press("Integrations");
  for (const goBack of [() => phone.back(), () => phone.pressArrow()]) {
    await phone.press("Add custom");
    await phone.press("MCP server");
    await phone.type("Display name", "Archive");
    await goBack();
    await phone.press("Discard");
    await phone.sees("Search apps");
    await phone.seesNo("Display name");
  }
  expect(phone.screens().at(-1)).toBe("integrations");
  await phone.pressArrow();
  await phone.seesNo("Search apps");
  expect(phone.screens().at(-1)).toBe("account");
});
