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

async function writeSkill(page: Page) {
  await page.goto("/skills");
  await page.getByRole("button", { name: "New skill" }).click();
  const editor = page.getByRole("textbox", { name: "SKILL.md" });
  await editor.fill(
    "---\nname: tidy-desk\ndescription: Puts things in order.\n---\n\nBegin left.\n",
  );
  return editor;
}

test("somebody writes a skill, uses it in a chat, and changes a copy of a built-in one", async ({
  page,
  person,
}) => {
  const editor = await writeSkill(page);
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

test("a skill is there once though the answer got lost, and gone from the list at once", async ({
  page,
  person,
}) => {
  const editor = await writeSkill(page);
  const save = page.getByRole("button", { name: "Save", exact: true });
  await page.route("**/rpc/agentSkills/create", async (route) => {
    await route.fetch();
    await page.route("**/rpc/**", (each) => each.abort());
    await route.abort();
  });
  await save.click();
  await expect(page.getByText("Could not reach the server")).toBeVisible();
  await page.unrouteAll();
  await editor.fill((await editor.inputValue()).replace("left", "right"));
  await save.click();
  const tidyDesk = page.getByRole("button", { name: /^tidy-desk/ });
  await tidyDesk.click();
  await expect(editor).toHaveValue(/Begin right/);

  await page.getByRole("button", { name: "Delete", exact: true }).click();
  await held(page, "agentSkills/list");
  await page.getByRole("alertdialog").getByRole("button", { name: "Delete" }).click();
  await expect(page.getByRole("textbox", { name: "Search skills" })).toBeVisible();
  await expect(tidyDesk).toHaveCount(0);
  const skills = await person.call("agentSkills/list");
  expect(skills.filter(({ source }) => source === "user")).toEqual([]);
});

test("a plugin is found by its address as browsers show it, and a search says that it finds none", async ({
  page,
}) => {
  await page.goto("/skills");
  await page.getByRole("textbox", { name: "Search skills" }).fill("zebra");
  await expect(page.getByText("No skills match your search.")).toBeVisible();
  const asked = page.waitForRequest("**/rpc/capabilities/pluginPreview");
  await page.getByRole("button", { name: "From GitHub" }).click();
  await page.getByRole("textbox", { name: "Plugin GitHub URL" }).fill("github.com/owner/plugin");
  await page.getByRole("button", { name: "Preview" }).click();
  expect((await asked).postDataJSON()).toEqual({
    json: { source: "https://github.com/owner/plugin" },
  });
});
