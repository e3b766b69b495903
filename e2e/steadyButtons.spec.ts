/** Bots that write slowly move a chat again and again, and the buttons of a question with it. */
import { expect, test } from "./person";
import { answers, ask, chatOf, latestAnswer } from "./questions";

test.use({ serverSettings: { BOT_PACE_MS: "45" } });

test("a finger on its way to “Deny” never allows, though other bots begin and end", async ({
  page,
  person,
}) => {
  const address = await person.chat("Launch team");
  const group = chatOf(address);
  const tell = (text: string) =>
    person.call("threads/send", { ...group, text, clientNonce: crypto.randomUUID() });
  await page.goto(address);
  await page.getByRole("textbox", { name: /^Message / }).waitFor();
  const deny = page.getByRole("button", { name: "Deny" });
  const presses = Number(process.env.PRESSES ?? 4);
  for (let press = 0; press < presses; press += 1) {
    await tell("@Nora steps");
    await ask(person, group, "@Scout approve");
    await expect(page.getByRole("button", { name: "Allow once" })).toBeEnabled();
    await tell(press % 2 === 0 ? "@Milo steps" : "@Milo hello");
    await page.waitForTimeout((press * 137) % 900);
    const aim = await deny.boundingBox();
    await page.waitForTimeout(300);
    await page.touchscreen.tap((aim?.x ?? 0) + 30, (aim?.y ?? 0) + 20);
    await expect(async () => {
      const answer = await latestAnswer(person, group);
      if (answer === "pending") await deny.click({ timeout: 2_000 });
      expect(answer).toBe("deny");
    }).toPass();
  }
});

test("who taps on allows one thing, though the bot asks for the next at once", async ({
  page,
  person,
  isMobile,
}) => {
  const address = await person.chat("Scout");
  const chat = chatOf(address);
  await page.goto(address);
  await ask(person, chat);
  const allow = page.getByRole("button", { name: "Allow once" });
  await expect(allow).toBeEnabled();
  const aim = await allow.boundingBox();
  const isNextReady = expect
    .poll(() => latestAnswer(person, chat))
    .toBe("allow")
    .then(() => ask(person, chat))
    .then(() => expect(allow).toBeEnabled())
    .then(() => true);
  const { touchscreen, mouse } = page;
  const tap = async () => {
    const place = [(aim?.x ?? 0) + 30, (aim?.y ?? 0) + 20] as const;
    await (isMobile ? touchscreen.tap(...place) : mouse.click(...place));
    return Promise.race([isNextReady, page.waitForTimeout(150)]);
  };
  while (!(await tap())) {}
  for (let more = 0; more < 5; more += 1) await tap();
  expect(await answers(person, chat)).toEqual(["allow", "pending"]);
});
