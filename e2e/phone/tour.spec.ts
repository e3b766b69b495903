import { test } from "./test";

const PAGES = `account about ai-data-sharing approvals archived-bots change-password feedback integrations
  kids kids-add language legal-notices messaging models model-connection sessions skills skill support
  vault voice wallet new-group new-space search server`;
const OF_A_BOT = "thread artifacts bot-model bot-profile bot-settings computer routines";
const OF_A_GROUP = "group-thread group-settings";

for (const language of ["en", "zh-CN"]) {
  test(`every screen opens without an error, in ${language}`, async ({ phone }) => {
    phone.start({ kept: { "tuvi.uiLocale": language } });
    await phone.sees(/^Otto, /);
    const bot = (await phone.account.chat("Nora")).replace("/thread", "");
    const group = (await phone.account.chat("Launch team")).replace("/group-thread", "");
    const links = [
      ...PAGES.split(/\s+/),
      ...OF_A_BOT.split(" ").map((page) => page + bot),
      ...OF_A_GROUP.split(" ").map((page) => page + group),
    ];
    for (const link of links) {
      const page = link.replace(/\?.*/, "");
      await phone.open(link);
      await phone.until(`${page} is open`, () => phone.screens().at(-1) === page);
      await phone.until("the server has answered", () => phone.network.waiting === 0);
      await phone.wait(60);
    }
  });
}

test("in Chinese, the days are Chinese, too", async ({ phone }) => {
  phone.start({ kept: { "tuvi.uiLocale": "zh-CN" } });
  await phone.sees(/^星期.$/);
});
