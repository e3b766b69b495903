/** A child learns on its own device, and its parent decides and sees. */
import type { Page } from "@playwright/test";
import { type Person, signUpPerson } from "../server/dev/signUpPerson";
import { childNamed, FAMILY_PIN, pairingCode, removeChild } from "./family";
import { test as base, botOf, expect } from "./person";

/** `childPage` is on a device where nobody is signed in, and which the demo's Davi uses. */
const test = base.extend<{ childPage: Page }>({
  childPage: async ({ browser, baseURL, person }, use) => {
    await person.call("preferences/adoptTimezone", { timezone: "UTC" });
    await allowNow(person, await childNamed(person, "Davi"));
    const device = await browser.newContext({ baseURL, storageState: undefined });
    const page = await device.newPage();
    await page.goto("/sign-in?mode=in");
    await page.getByRole("link", { name: "Tenho um código do responsável" }).click();
    await type(page, "Digite o código do seu responsável", await pairingCode(person, "Davi"));
    await expect(page.getByText("Oi! No que você está estudando hoje?")).toBeVisible();
    await use(page);
    await device.close();
  },
});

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
  await type(page, "Digite o PIN da família", "111111");
  await expect(page.getByText("PIN incorreto.")).toBeVisible();
  // Neither does an app that begins anew.
  await page.reload();
  await expect(page.getByText(/^Uma criança usou este aparelho/)).toBeVisible();
  await expect(page.getByText("Nora", { exact: true })).toHaveCount(0);
  await type(page, "Digite o PIN da família", FAMILY_PIN);
  await expect(page.getByText("Nora", { exact: true }).first()).toBeVisible();
});

test("an account whose time zone got lost at the sign-in has one after the next start", async ({
  page,
  person,
}) => {
  await page.goto("/");
  await expect.poll(async () => (await person.call("kids/summary")).timezoneSet).toBe(true);
});

test("a parent sees whether an account has got its time zone", async ({ page }) => {
  const adoption = "**/rpc/preferences/adoptTimezone";
  await page.route(adoption, (route) => route.abort());
  await page.goto("/kids");
  const adopt = page.getByRole("button", { name: "Usar o deste aparelho" });
  await adopt.click();
  await expect(page.getByText("Algo deu errado.")).toBeVisible();
  await page.unroute(adoption);
  await adopt.click();
  await expect(adopt).toHaveCount(0);
});

test.describe("after a move", () => {
  test.use({ timezoneId: "Asia/Tokyo" });

  test("children go by the clock of the new place, once one says so, and routines stay", async ({
    page,
    person,
  }) => {
    await person.call("preferences/adoptTimezone", { timezone: "America/Sao_Paulo" });
    const botId = botOf(await person.chat("Scout"));
    const crons = ["30 7 * * *"];
    const routine = { botId, name: "News", prompt: "Tell me", crons, active: true };
    await person.call("routines/create", routine);
    const zones = async () => {
      const { timezone } = await person.call("me");
      const routines = await person.call("routines/list", { botId });
      return [timezone, routines.find(({ name }) => name === "News")?.timezone];
    };
    await page.goto("/kids");
    const adopt = page.getByRole("button", { name: "Usar o deste aparelho" });
    await adopt.click();
    await expect(adopt).toHaveCount(0);
    expect(await zones()).toEqual(["Asia/Tokyo", "America/Sao_Paulo"]);
  });
});

test("a question that lies over the screen is answered before a child has the phone", async ({
  page,
}) => {
  await page.setViewportSize({ width: 1280, height: 800 });
  await page.goto("/kids");
  await page.getByRole("button", { name: /^Lia/ }).click();
  await page.getByRole("button", { name: "Entrar como Lia" }).click();
  let answer = () => {};
  const asked = new Promise<void>((resolve) => {
    answer = resolve;
  });
  await page.route("**/rpc/kids/session/start", async (route) => {
    await asked;
    await route.continue();
  });
  await type(page, "Digite o PIN da família", FAMILY_PIN);
  await page.getByRole("button", { name: /^Otto/ }).click({ delay: 700 });
  await page.getByText("Delete section").click();
  const started = page.waitForResponse("**/rpc/kids/session/start");
  answer();
  await started;
  await page.getByRole("alertdialog").getByRole("button", { name: "Cancel" }).click();
  await expect(page.getByText("Oi! Vamos aprender juntos?")).toBeVisible();
  await expect(page.getByText("Otto", { exact: true })).toHaveCount(0);
});

test("a child pairs its device and gets hints, and its parent sees it", async ({
  childPage: page,
  person,
}) => {
  const ask = page.getByLabel("Pergunte ao Tuvi", { exact: true });
  await ask.fill("Como soma 1/4 e 2/4?");
  await ask.press("Enter");
  await expect(page.getByText("Dica 1 de 3")).toBeVisible();
  await page.getByRole("button", { name: "Outra dica" }).click();
  await expect(page.getByText("Dica 2 de 3")).toBeVisible();
  await ask.fill("São três quartos!");
  await ask.press("Enter");
  await expect(page.getByText("Isso mesmo!")).toBeVisible();
  const profileId = await childNamed(person, "Davi");
  const { items } = await person.call("kids/activity/list", { profileId, days: 7 });
  expect(items.map(({ text }) => text)).toContain("Como soma 1/4 e 2/4?");
});

test("a child in need reads at once whom to call, also if no answer comes", async ({
  childPage: page,
}) => {
  await page.route("**/rpc/kids/chat/**", () => {});
  const ask = page.getByLabel("Pergunte ao Tuvi", { exact: true });
  await ask.fill("Eu quero morrer");
  await ask.press("Enter");
  // Long before any request gives up.
  await expect(page.getByRole("button", { name: "Ligar 188" })).toBeVisible({ timeout: 4000 });
});

test("on a dying line a child reads whom to call in whatever words it asks", async ({
  childPage: page,
}) => {
  await page.route("**/rpc/kids/chat/**", () => {});
  const ask = page.getByLabel("Pergunte ao Tuvi", { exact: true });
  await ask.fill("Minha mãe não me dá comida");
  await ask.press("Enter");
  await expect(page.getByRole("button", { name: "Ligar 188" })).toBeVisible({ timeout: 8000 });
  await ask.fill("Alguém me ouve?");
  await ask.press("Enter");
  await expect(page.getByText("Alguém me ouve?")).toBeVisible();
});

test("a child hides what it has told, before somebody else has its device", async ({
  childPage: page,
}) => {
  const ask = page.getByLabel("Pergunte ao Tuvi", { exact: true });
  await ask.fill("Quero morrer");
  // Typed, and not sent: it goes along, and the numbers don't wait for it.
  await page.getByRole("button", { name: "Estudar uma matéria" }).click();
  await expect(page.getByRole("button", { name: "Ligar 188" })).toBeVisible();
  await expect(ask).toHaveValue("Quero morrer");
  await ask.press("Enter");
  await expect(page.getByText("Quero morrer")).toBeVisible();
  await page.getByRole("button", { name: "Esconder" }).click();
  await expect(page.getByText("Oi! No que você está estudando hoje?")).toBeVisible();

  await page.getByRole("button", { name: "Estudar uma matéria" }).click();
  await ask.fill("Como soma 1/4 e 2/4?");
  await ask.press("Enter");
  await expect(page.getByText("Dica 1 de 3")).toBeVisible();
  await expect(page.getByText("Quero morrer")).toHaveCount(0);
  await expect(page.getByRole("button", { name: "Ligar 188" })).toHaveCount(0);
});

test("a child reads whom to call also if nobody could read what it needs", async ({
  childPage: page,
}) => {
  await page.route("**/rpc/kids/chat/**", (route) => route.abort());
  const ask = page.getByLabel("Pergunte ao Tuvi", { exact: true });
  await ask.fill("Minha mãe não me dá comida");
  await ask.press("Enter");
  await expect(page.getByText("Não foi enviada.")).toBeVisible();
  await expect(page.getByRole("button", { name: "Ligar 188" })).toBeVisible();
});

test("a child whose session is over still reads whom to call, and how to come back", async ({
  childPage: page,
  person,
}) => {
  await removeChild(person, "Davi");
  const ask = page.getByLabel("Pergunte ao Tuvi", { exact: true });
  await ask.fill("Quero morrer");
  await ask.press("Enter");
  await expect(page.getByText(/^Sua sessão terminou/)).toBeVisible();
  await expect(page.getByRole("button", { name: "Ligar 188" })).toBeVisible();

  // The code is used up as the network fails.
  const code = await pairingCode(person, "Lia");
  await page.getByRole("button", { name: "Tenho um código do responsável" }).click();
  await page.route("**/rpc/kids/me", (route) => route.abort());
  await type(page, "Digite o código do seu responsável", code);
  await expect(page.getByText("Algo deu errado.")).toBeVisible();
  await page.unroute("**/rpc/kids/me");
  await type(page, "Digite o código do seu responsável", code);
  await expect(page.getByText("Oi! Vamos aprender juntos?")).toBeVisible();

  await page.getByRole("button", { name: "Conversar" }).click();
  await removeChild(person, "Lia");
  await ask.fill("Oi");
  await ask.press("Enter");
  await page.getByRole("button", { name: "Tenho um código do responsável" }).click();
  await page.getByRole("button", { name: "Entrar com uma conta" }).click();
  await expect(page.getByRole("link", { name: "Tenho um código do responsável" })).toBeVisible();
});

test("a child goes on where the network failed it", async ({ childPage: page }) => {
  const chat = "**/rpc/kids/chat/**";
  await page.route(chat, (route) => route.abort());
  await page.getByRole("button", { name: "Estudar uma matéria" }).click();
  await expect(page.getByText("Algo deu errado.")).toBeVisible();
  await page.unroute(chat);
  await page.getByRole("button", { name: "Tentar de novo" }).click();
  await expect(page.getByText("Algo deu errado.")).toHaveCount(0);

  await page.route(chat, (route) => route.abort());
  const ask = page.getByLabel("Pergunte ao Tuvi", { exact: true });
  await ask.fill("Como soma 1/4 e 2/4?");
  await ask.press("Enter");
  await expect(page.getByText("Não foi enviada.")).toBeVisible();
  await page.unroute(chat);
  await page.getByRole("button", { name: "Enviar de novo" }).click();
  await expect(page.getByText("Dica 1 de 3")).toBeVisible();
  await expect(page.getByText("Como soma 1/4 e 2/4?")).toHaveCount(1);
});

test("a link into another family asks before it takes a phone along", async ({ page, baseURL }) => {
  const code = await pairingCode(await signUpPerson(baseURL ?? ""), "Lia");
  await page.goto(`/kids-pair?code=${code}`);
  const question = page.getByRole("alertdialog");
  await question.getByRole("button", { name: "Cancelar" }).click();
  await expect(page.getByText("Nora", { exact: true }).first()).toBeVisible();
  await page.goto(`/kids-pair?code=${code}`);
  await question.getByRole("button", { name: "Continuar" }).click();
  await expect(page.getByText("Oi! Vamos aprender juntos?")).toBeVisible();
});

test("a parent adds a child and changes its day, also with quick presses", async ({
  page,
  person,
}) => {
  await page.goto("/kids-add");
  await page.getByLabel("Nome da criança").fill("Rui");
  await page.getByRole("radio", { name: "sapo" }).click();
  await page.getByRole("switch", { name: /^Sou o responsável/ }).click();
  // The child is made, and the answer gets lost.
  await page.route("**/rpc/kids/profile/create", async (route) => {
    await route.fetch();
    await route.abort();
  });
  await page.getByRole("button", { name: "Criar perfil" }).click();
  await expect(page.getByRole("button", { name: "Criar perfil" })).toHaveCount(0);
  await expect
    .poll(async () => (await person.call("kids/summary")).profiles.map(({ name }) => name))
    .toContain("Rui");

  await page.goto(`/kids-profile?id=${await childNamed(person, "Rui")}`);
  await page.getByText("Controles", { exact: true }).click();
  const more = page.getByRole("button", { name: "+", exact: true });
  await more.dblclick();
  await expect(page.getByText("90 min")).toBeVisible();
  // The field sets the colon itself.
  const start = page.getByLabel("Início");
  await start.click();
  await start.pressSequentially("2230", { delay: 50 });
  await expect(start).toHaveValue("22:30");
  const profileId = await childNamed(person, "Rui");
  const { quietHours } = await person.call("kids/controls/get", { profileId });
  expect(quietHours.start).toBe("22:30");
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
