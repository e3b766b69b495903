/** Bots that write slowly move a chat again and again, and the buttons of a question with it. */
import { expect, test } from "./person";
import { ask, chatOf, latestAnswer } from "./questions";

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
