/** Nobody who reads or waits sees anything jump. */
import type { Page } from "@playwright/test";
import { watchJumps } from "./jumps";
import { expect, test, write } from "./person";

const SCREENS = `/ /account /ai-data-sharing /approvals /archived-bots /artifacts /integrations /kids
  /messaging /models /new-group /search /sessions /skills /support /vault /voice /wallet`;

test("screens stand still while one answer after the other comes in", async ({ page, person }) => {
  const jumps = await watchJumps(page);
  const answerAll = await holdAnswers(page);
  const { spaces } = await person.call("spaces/list");
  const [bot] = spaces.flatMap(({ bots }) => bots);
  const [group] = spaces.flatMap(({ groups }) => groups);
  const ofBot = ["profile", "settings", "model"].map((kind) => `/bot-${kind}?botId=${bot?.id}`);
  // Chats that were read show their time in place of the dot.
  for (const { id: botId } of spaces[0]?.bots ?? [])
    await person.call("threads/markRead", { botId });
  await person.call("threads/markRead", { groupId: group?.id ?? "" });
  const seen: Record<string, string[]> = {};
  for (const screen of [
    ...SCREENS.split(/\s+/),
    ...ofBot,
    `/routines?botId=${bot?.id}`,
    `/group-settings?groupId=${group?.id}`,
    // As the inbox opens them.
    await person.chat("Scout", { name: "Scout" }),
    await person.chat("Launch team", { name: "Launch team" }),
  ]) {
    await page.goto(screen);
    await answerAll();
    const found = await jumps();
    if (found.length > 0) seen[screen] = found;
  }
  expect(seen).toEqual({});
});

/** Answers each request by itself, the latest first, until nothing more is asked. */
async function holdAnswers(page: Page) {
  const held: (() => void)[] = [];
  await page.route(/\/(rpc|api)\//, (route) => {
    held.push(() => void route.continue().catch(() => {}));
  });
  return async () => {
    let answered = 0;
    for (let quiet = 0; quiet < 5 || answered === 0; quiet += 1) {
      await page.waitForTimeout(80);
      const answer = held.pop();
      if (!answer) continue;
      answer();
      answered += 1;
      quiet = -1;
    }
  };
}

test("chats with news glide to their places", async ({ page, person, browser }) => {
  const jumps = await watchJumps(page);
  await page.goto("/");
  await expect(page.getByRole("button", { name: /^Launch team/ })).toBeVisible();
  const other = await (await browser.newContext()).newPage();
  await other.goto(await person.chat("Launch team"));
  await write(other, "Are we there yet?");
  const rows = page.getByRole("button", { name: /^(Scout|Launch team)/ });
  await expect(rows.first()).toHaveAccessibleName(/^Launch team/);
  // The pill at the edge fits itself to its words, and its mark moves sideways with them.
  expect((await jumps()).filter((jump) => !jump.endsWith(", 0"))).toEqual([]);
});
