/** Diagrams that a bot writes as text. */
import { expect, test, write } from "./person";

test("a finished diagram is drawn, and one with a mistake stays code", async ({ page, person }) => {
  await page.goto(await person.chat("Scout"));
  await write(page, "Show me a diagram");
  const drawn = page.getByRole("img", { name: "Diagram" });
  await expect(drawn).toHaveCount(2);
  const inFrame = (at: number) => drawn.nth(at).frameLocator("iframe");
  await expect(inFrame(0).getByText("Ask the supplier")).toBeVisible();
  await expect(inFrame(1).getByText("Storehouse").first()).toBeVisible();
  await expect(page.getByText("order --> [")).toBeVisible();
});
