import { readdirSync } from "node:fs";
import { basename } from "node:path";
import type { Phone } from "./phone";
import { expect, test } from "./test";

/** These pages lead elsewhere, unless they are opened for something, and may take a while to. */
const PASSAGES = ["gallery", "integration-setup", "kids-child", "secret", "share", "sign-in"];
const PAGES = readdirSync("src/app", { recursive: true, encoding: "utf8" })
  .map((file) => basename(file, ".tsx"))
  .filter((name) => /^[a-z-]+$/.test(name) && name !== "index" && !PASSAGES.includes(name));

/** Gives a page's address, with what it wants to know: of whom or of what it tells. */
async function addresses({ account }: Phone) {
  const [, group] = (await account.chat("Launch team")).split("?");
  const [, bot = ""] = (await account.chat("Nora")).split("?");
  const botId = new URLSearchParams(bot).get("botId") ?? "";
  const [artifact] = (await account.call("artifacts/listSpace")).items;
  const [routine] = await account.call("routines/list", { botId });
  const [room] = (await account.call("spaces/list")).current.externalConversations;
  const queries: Record<string, string | undefined> = {
    artifact: `artifactId=${artifact?.id}`,
    "group-settings": group,
    "group-thread": group,
    routine: `botId=${botId}&routineId=${routine?.id}`,
    "team-conversation": `conversationId=${room?.id}`,
  };
  return (page: string) => `${page}?${queries[page] ?? bot}`;
}

for (const language of ["en", "zh-CN"]) {
  test(`every screen opens without an error and can be heard, in ${language}`, async ({
    phone,
  }) => {
    phone.start({ kept: { "tuvi.uiLocale": language } });
    await phone.sees(/^Otto, /);
    const addressOf = await addresses(phone);
    const faults = phone.hearingFaults();
    for (const page of [...PAGES, ...PASSAGES]) {
      await phone.open(addressOf(page));
      const isOpen = () => PASSAGES.includes(page) || phone.screens().at(-1) === page;
      await phone.until(`${page} is open`, isOpen);
      await phone.until("the server has answered", () => phone.network.waiting === 0);
      await phone.wait(60);
      faults.push(...phone.hearingFaults().map((fault) => `${page}: ${fault}`));
    }
    expect(faults).toEqual([]);
  });
}

test("in Chinese, the days are Chinese, too", async ({ phone }) => {
  phone.start({ kept: { "tuvi.uiLocale": "zh-CN" } });
  await phone.sees(/^星期.$/);
});
