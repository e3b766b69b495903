import { readFileSync } from "node:fs";
import { basename } from "node:path";
import { expect, type Page, test } from "@playwright/test";
import ts from "typescript";
import type { DialogButton } from "@/platform/dialogs";

const MODULES = "http://app.test/platform";

/** The dialog alone on a page, since any screen may show one. */
test.beforeEach(async ({ page }) => {
  await page.route(`${MODULES}/*`, (route) => {
    const source = readFileSync(`src/platform/${basename(route.request().url())}.ts`, "utf8");
    const target = ts.ScriptTarget.ESNext;
    const { outputText } = ts.transpileModule(source, { compilerOptions: { target, module: 99 } });
    const headers = { "access-control-allow-origin": "*" };
    return route.fulfill({ contentType: "text/javascript", headers, body: outputText });
  });
  await page.setContent("<button autofocus>Delete chat</button>");
  const content = `import { dialogs } from "${MODULES}/dialogs.web"; window.dialogs = dialogs;`;
  await page.addScriptTag({ type: "module", content });
  await page.waitForFunction("window.dialogs");
  await page.getByRole("button", { name: "Delete chat" }).focus();
});

/** Shows the question; the answer becomes the page's title. */
const ask = (page: Page, ...buttons: DialogButton[]) =>
  page.evaluate((buttons) => {
    const answer = (text: string) => () => {
      document.title = text;
    };
    const { dialogs } = window as unknown as typeof import("@/platform/dialogs");
    dialogs.alert(
      "Delete chat?",
      "It can't be brought back.",
      buttons.map((button) => ({ ...button, onPress: answer(button.text) })),
    );
  }, buttons);

test("a question waits for one of its buttons and gives the focus back", async ({ page }) => {
  await ask(page, { text: "Keep" }, { text: "Delete" });
  const dialog = page.getByRole("alertdialog", { name: "Delete chat?" });
  await expect(dialog).toHaveAccessibleDescription("It can't be brought back.");
  await expect(dialog.getByRole("button", { name: "Keep" })).toBeFocused();
  await page.keyboard.press("Escape");
  await page.mouse.click(5, 5);
  await dialog.getByRole("button", { name: "Delete" }).click();
  await expect(dialog).toHaveCount(0);
  await expect(page).toHaveTitle("Delete");
  await expect(page.getByRole("button", { name: "Delete chat" })).toBeFocused();
});

for (const [way, leave] of [
  ["the back key", (page: Page) => page.keyboard.press("Escape")],
  ["a tap outside", (page: Page) => page.mouse.click(5, 5)],
] as const) {
  test(`a question is cancelled by ${way}`, async ({ page }) => {
    await ask(page, { text: "Cancel", style: "cancel" }, { text: "Delete" });
    await leave(page);
    await expect(page).toHaveTitle("Cancel");
    await expect(page.getByRole("alertdialog")).toHaveCount(0);
  });
}
