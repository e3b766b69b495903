/** What is begun from the inbox: bots, groups and spaces, on any network. */
import type { Page } from "@playwright/test";
import { type Person, signUpPerson } from "../server/dev/signUpPerson";
import { expect, test } from "./person";

async function begin(page: Page, what: string) {
  await page.getByRole("button", { name: "Create", exact: true }).click();
  await page.getByRole("menu").getByText(what).click();
}

const countOf = (made: { name: string }[], name: string) =>
  made.filter((each) => each.name === name).length;

const NEW = {
  bot: {
    procedure: "bots/create",
    fill: async () => {},
    make: (page: Page) => begin(page, "New bot"),
    shown: (page: Page) => page.getByRole("textbox", { name: "Message New bot" }),
    count: async (person: Person) => countOf(await person.call("bots/list"), "New bot"),
  },
  group: {
    procedure: "groups/create",
    async fill(page: Page) {
      await begin(page, "New group chat");
      await expect(page.getByText("Personal · Pick 2–10")).toBeVisible();
      await page.getByRole("button", { name: "Scout", exact: true }).click();
      await page.getByRole("button", { name: "Milo", exact: true }).click();
      await page.getByRole("button", { name: "Next" }).click();
      await page.getByRole("textbox", { name: "Name" }).fill("Launch team");
    },
    make: (page: Page) => page.getByRole("button", { name: "Create", exact: true }).last().click(),
    shown: (page: Page) => page.getByRole("textbox", { name: "Message Launch team" }),
    // Another group of this name is there from the start.
    count: async (person: Person) => countOf(await person.call("groups/list"), "Launch team") - 1,
  },
  space: {
    procedure: "spaces/create",
    async fill(page: Page) {
      await begin(page, "New private space");
      await page.getByRole("textbox", { name: "Name" }).fill("Garden");
    },
    make: (page: Page) => page.getByRole("button", { name: "Create space" }).click(),
    shown: (page: Page) => page.getByRole("button", { name: "Garden", exact: true }),
    count: async (person: Person) => countOf((await person.call("spaces/list")).spaces, "Garden"),
  },
};

/** Breaks the connection under the next such request. It stays broken until it is mended. */
async function cut(page: Page, procedure: string, lost: string) {
  await page.route(
    `**/rpc/${procedure}`,
    async (route) => {
      if (lost === "answer") await route.fetch();
      await page.route("**/rpc/**", (each) => each.abort());
      await route.abort();
    },
    { times: 1 },
  );
  return () => page.unroute("**/rpc/**");
}

for (const [what, { procedure, fill, make, shown, count }] of Object.entries(NEW)) {
  for (const lost of ["request", "answer"]) {
    test(`a ${what} whose ${lost} was lost is there once after another try`, async ({
      page,
      person,
    }) => {
      await page.goto("/");
      await expect(page.getByRole("button", { name: /^Milo/ })).toBeVisible();
      await fill(page);
      const mend = await cut(page, procedure, lost);
      await make(page);
      // The inbox beside it may say so, too.
      await expect(page.getByText("Could not reach the server").last()).toBeVisible();
      await mend();
      await make(page);
      await expect(shown(page)).toBeVisible({ timeout: 10_000 });
      expect(await count(person)).toBe(1);
    });
  }
}

test("whoever has moved on stays there when the new bot comes", async ({ page, person }) => {
  await page.goto("/");
  await page.route("**/rpc/bots/create", async (route) => {
    await page.waitForTimeout(1_000);
    await route.continue();
  });
  const made = page.waitForResponse("**/rpc/onboarding/start");
  await begin(page, "New bot");
  await expect(page.getByRole("button", { name: "Creating…" })).toBeVisible();
  await page.getByRole("button", { name: /^Milo/ }).click();
  await made;
  await expect(page.getByRole("textbox", { name: "Message Milo" })).toBeVisible();
  expect(countOf(await person.call("bots/list"), "New bot")).toBe(1);
});

test("the first start makes no bot for whoever shares no data, and never a second one", async ({
  page,
  person,
}) => {
  const { spaces } = await person.call("spaces/list");
  for (const { id: spaceId, isDefault, bots, groups } of spaces) {
    if (!isDefault) await person.call("spaces/remove", { spaceId });
    else {
      for (const { id: groupId } of groups) await person.call("groups/remove", { groupId });
      for (const { id: botId } of bots) await person.call("bots/remove", { botId });
    }
  }
  await person.call("aiConsent/revoke", { key: null });
  await page.goto("/");
  const watch = page.getByRole("button", { name: "Watch Tuvi work" });
  await watch.click();
  await page.getByRole("button", { name: "Not now" }).click();
  await expect(watch).toBeEnabled();
  await expect(page.getByRole("alertdialog")).toHaveCount(0);
  expect(await person.call("bots/list")).toEqual([]);

  await watch.click();
  const mend = await cut(page, "threads/send", "request");
  for (let asked = 0; asked < 2; asked += 1) {
    await page.getByRole("button", { name: "Allow", exact: true }).click();
  }
  const failure = page.getByRole("alertdialog", { name: "Could not send your message" });
  await expect(failure).toBeVisible();
  await mend();
  await failure.getByRole("button", { name: "Try again" }).click();
  await expect(page).toHaveURL(/computer/);
  expect(await person.call("bots/list")).toHaveLength(1);
});

test("the first start leads whoever has no model to the models", async ({ page, baseURL }) => {
  const { token } = await signUpPerson(baseURL ?? "", "new+");
  await page.addInitScript((own) => localStorage.setItem("tuvi.session_token", own), token);
  const message = "Connect a model to start a run.";
  const json = { json: { defined: false, code: "PRECONDITION_FAILED", status: 412, message } };
  await page.route("**/rpc/threads/send", (route) => route.fulfill({ status: 412, json }));
  await page.goto("/");
  await page.getByRole("button", { name: "Watch Tuvi work" }).click();
  for (let asked = 0; asked < 2; asked += 1) {
    await page.getByRole("button", { name: "Allow", exact: true }).click();
  }
  await page.getByRole("button", { name: "Add Model" }).click();
  await expect(page).toHaveURL(/models/);
});
