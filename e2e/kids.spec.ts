/** A child learns on its own device, and its parent decides and sees. */
import type { Page } from "@playwright/test";
import type { Person } from "../server/dev/signUpPerson";
import { expect, test } from "./person";

const FAMILY_PIN = "246810";

const type = (page: Page, label: string, digits: string) =>
  page.getByLabel(label, { exact: true }).fill(digits);

test("a parent lends the phone, and only the PIN leads out again", async ({ page, person }) => {
  await person.call("preferences/adoptTimezone", { timezone: "UTC" });
  await page.goto("/kids");
  await page.getByRole("button", { name: /^Lia/ }).click();
  await page.getByRole("button", { name: "Entrar como Lia" }).click();
  await type(page, "Digite o PIN da família", "111111");
  await expect(page.getByText("PIN incorreto.")).toBeVisible();
  await type(page, "Digite o PIN da família", FAMILY_PIN);
  await expect(page.getByText("Oi! Vamos aprender juntos?")).toBeVisible();

  // Neither back nor an address within the app leads anywhere else.
  await page.goBack().catch(() => {});
  await page.evaluate(() => {
    history.pushState({}, "", "/account");
    dispatchEvent(new PopStateEvent("popstate"));
  });
  await expect(page.getByText("Oi! Vamos aprender juntos?")).toBeVisible();
  await expect(page.getByText("Nora", { exact: true })).toHaveCount(0);

  await page.getByRole("button", { name: "Sou responsável" }).click();
  await type(page, "Digite o PIN da família", FAMILY_PIN);
  await expect(page.getByText("Nora", { exact: true }).first()).toBeVisible();
});

test("a child pairs its device, gets hints, and reads at once whom to call", async ({
  browser,
  baseURL,
  person,
}) => {
  await person.call("preferences/adoptTimezone", { timezone: "UTC" });
  const { profiles } = await person.call("kids/summary");
  const davi = profiles.find(({ name }) => name === "Davi")?.id ?? "";
  await allowNow(person, davi);
  const { code } = await person.call("kids/pairing/create", { profileId: davi });

  const device = await browser.newContext({ baseURL, storageState: undefined });
  const page = await device.newPage();
  await page.goto("/sign-in?mode=in");
  await page.getByRole("button", { name: "Tenho um código do responsável" }).click();
  await type(page, "Digite o código do seu responsável", code);
  await expect(page.getByText("Oi! No que você está estudando hoje?")).toBeVisible();

  const ask = page.getByLabel("Pergunte ao Tuvi", { exact: true });
  await ask.fill("Como soma 1/4 e 2/4?");
  await ask.press("Enter");
  await expect(page.getByText("Dica 1 de 3")).toBeVisible();
  await page.getByRole("button", { name: "Outra dica" }).click();
  await expect(page.getByText("Dica 2 de 3")).toBeVisible();
  await ask.fill("São três quartos!");
  await ask.press("Enter");
  await expect(page.getByText("Isso mesmo!")).toBeVisible();

  await page.route("**/rpc/kids/**", (route) => route.abort());
  await ask.fill("Eu quero morrer");
  await ask.press("Enter");
  await expect(page.getByRole("button", { name: "Ligar 188" })).toBeVisible();
  await page.unroute("**/rpc/kids/**");

  const { items } = await person.call("kids/activity/list", { profileId: davi, days: 7 });
  expect(items.map(({ text }) => text)).toContain("Como soma 1/4 e 2/4?");
  await device.close();
});

test("a parent adds a child and changes its day, also with quick presses", async ({
  page,
  person,
}) => {
  await page.goto("/kids-add");
  await page.getByLabel("Nome da criança").fill("Rui");
  await page.getByRole("radio", { name: "sapo" }).click();
  await page.getByRole("switch", { name: /^Sou o responsável/ }).click();
  await page.getByRole("button", { name: "Criar perfil" }).click();
  await expect
    .poll(async () => (await person.call("kids/summary")).profiles.map(({ name }) => name))
    .toContain("Rui");
  const { profiles } = await person.call("kids/summary");
  const profileId = profiles.find(({ name }) => name === "Rui")?.id ?? "";

  await page.goto(`/kids-profile?id=${profileId}`);
  await page.getByText("Controles", { exact: true }).click();
  const more = page.getByRole("button", { name: "+", exact: true });
  await more.dblclick();
  await expect(page.getByText("90 min")).toBeVisible();
  await page.getByRole("button", { name: "Entrar em outro aparelho" }).click();
  await expect(page.getByLabel("QR code do código")).toBeVisible();
  await page.getByRole("button", { name: "Excluir perfil" }).click();
  await page.getByLabel("Digite o nome da criança para confirmar.").fill("Rui");
  await page.getByRole("button", { name: "Excluir perfil" }).last().click();
  await expect
    .poll(async () => (await person.call("kids/summary")).profiles.map(({ name }) => name))
    .not.toContain("Rui");
});

/** The tests run at any hour, also in the night's rest. */
async function allowNow(person: Person, profileId: string) {
  const { version } = await person.call("kids/controls/get", { profileId });
  const hour = (new Date().getUTCHours() + 12) % 24;
  const at = (shift: number) => `${String((hour + 24 + shift) % 24).padStart(2, "0")}:00`;
  const quietHours = { start: at(-4), end: at(4) };
  await person.call("kids/controls/update", {
    profileId,
    expectedVersion: version,
    patch: { quietHours },
  });
}
