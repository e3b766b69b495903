/** Skills are written, copied and found where bots use them. */
import type { Page } from "@playwright/test";
import { expect, test, write } from "./person";

/** Keeps a request on its way until it is told to go. */
async function held(page: Page, procedure: string) {
  let go = () => {};
  const told = new Promise<void>((resolve) => {
    go = resolve;
  });
  await page.route(`**/rpc/${procedure}`, async (route) => {
    await told;
    await route.continue();
  });
  return { go };
}

test("somebody writes a skill, uses it in a chat, and changes a copy of a built-in one", async ({
  page,
  person,
}) => {
  await page.goto("/skills");
  await page.getByRole("button", { name: "New skill" }).click();
  const editor = page.getByRole("textbox", { name: "SKILL.md" });
  await editor.fill(
    "---\nname: tidy-desk\ndescription: Puts things in order.\n---\n\nBegin left.\n",
  );
  const stored = await held(page, "agentSkills/create");
  await page.getByRole("button", { name: "Save", exact: true }).click();
  // Whoever doesn't wait for that finds the skill all the same.
  await page.goBack();
  await expect(page.getByRole("button", { name: /^Meeting notes/ })).toBeVisible();
  stored.go();
  await expect(page.getByRole("button", { name: /^tidy-desk/ })).toBeVisible();

  await page.getByRole("button", { name: /^Meeting notes/ }).click();
  await expect(editor).toHaveAttribute("readonly");
  await page.getByRole("button", { name: "Duplicate" }).click();
  await page.getByRole("button", { name: /^Meeting notes-copia/ }).click();
  await editor.fill(
    (await editor.inputValue()).replace("List the decisions", "Name the decisions"),
  );
  await page.getByRole("button", { name: "Save", exact: true }).click();
  await expect
    .poll(async () => {
      const { content } = await person.call("agentSkills/get", { name: "Meeting notes-copia" });
      return content;
    })
    .toContain("Name the decisions");

  await page.goto(await person.chat("Nora"));
  await write(page, "/tidy-desk");
  await expect(page.getByText("I followed “tidy-desk”.").first()).toBeVisible();
});
