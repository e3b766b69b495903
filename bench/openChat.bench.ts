/** From the tap in the inbox to the chat: one with a saved copy of 100 messages, and an empty one. */
import { setTimeout as wait } from "node:timers/promises";
import type { Page } from "@playwright/test";
import { compare, type SlowPhone, withSlowPhone } from "./slowPhone";

const LIMIT = 1.5;

/** The chat is open while it grows, because a server sends only 50 messages at once. */
async function saveHundredMessages({ person, openPage, setSlow }: SlowPhone) {
  const { id: botId } = await person.call("bots/create", { name: "Full" });
  const { page, devtools } = await openPage();
  await setSlow(devtools, false);
  await page.goto(await person.chat("Full"));
  for (let said = 1; said <= 50; said += 1) {
    const text = `Another walk, number ${said}.`;
    await person.call("threads/send", { botId, clientNonce: `bench-${said}`, text });
    while ((await person.call("threads/get", { botId })).run) await wait(10);
  }
  await page.getByText("number 50.").waitFor();
  await page.getByRole("link", { name: /back/ }).click();
  await page.getByRole("button", { name: /^Full/ }).waitFor();
  await page.close();
}

/** Milliseconds from the tap on a chat until the screen shows a text. */
async function open(page: Page, name: string, text: string): Promise<number> {
  const row = page.getByRole("button", { name: new RegExp(`^${name},`) });
  const opening = page.evaluate(
    (text) =>
      new Promise<number>((resolve) => {
        let tappedAt: number | undefined;
        const noteTap = () => {
          tappedAt = performance.now();
        };
        addEventListener("click", noteTap, { capture: true, once: true });
        const look = () => {
          const isShown = tappedAt !== undefined && document.body.textContent.includes(text);
          if (isShown) resolve(performance.now() - (tappedAt ?? 0));
          else requestAnimationFrame(look);
        };
        look();
      }),
    text,
  );
  await row.click();
  const took = await opening;
  await page.getByRole("link", { name: /back/ }).click();
  await page.getByRole("textbox").waitFor({ state: "detached" });
  return took;
}

void withSlowPhone(
  async (phone) => {
    await phone.person.call("bots/create", { name: "Empty" });
    await saveHundredMessages(phone);
    // The server stays silent, so what appears is what the device remembers.
    await phone.context.route("**/rpc/threads/**", () => {});
    const { page } = await phone.openPage();
    await page.goto("/");
    await compare("A chat of 100 saved messages, to an empty one", LIMIT, async () => ({
      reference: await open(page, "Empty", "Message Empty"),
      own: await open(page, "Full", "Another walk, number 50."),
    }));
  },
  { BOT_PACE_MS: "0" },
);
