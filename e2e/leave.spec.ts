/** Bots ask before they send, buy or delete. Only a yes that is meant for that gives them leave. */
import type { Page } from "@playwright/test";
import type { Person } from "../server/dev/signUpPerson";
import { expect, pressAway, test, write } from "./person";
import { answers, ask, type Chat, chatOf, latestAnswer } from "./questions";
import { callFrom, callMessages, SOON, speechOf } from "./speech";

const question = (page: Page) => page.getByText("Send the newsletter to 214 people?").last();
const field = (page: Page) => page.getByRole("textbox", { name: /^Message / });

interface Situation {
  page: Page;
  person: Person;
  chat: Chat;
}

const WRITTEN: Record<string, (situation: Situation) => Promise<unknown>> = {
  "after another answer": async ({ page }) => {
    await write(page, "approve");
    await question(page).waitFor();
    await write(page, "What is the weather?");
    await page
      .getByText(/^(Good question|Done\. I've|That works)/)
      .last()
      .waitFor();
    await write(page, "Ok");
  },
  "before the answer to something else": async ({ page }) => {
    await write(page, "approve");
    await question(page).waitFor();
    await write(page, "silent");
    await write(page, "Yes");
  },
  "out of sight": async ({ page }) => {
    await write(page, "Tell me a long story");
    await page.getByText(/^12\. /).waitFor();
    // Else the question would stand above the story, and nothing above the question.
    await expect(page.getByRole("button", { name: "Stop" })).toHaveCount(0);
    await write(page, "approve");
    await question(page).waitFor();
    await page.mouse.move((page.viewportSize()?.width ?? 0) - 150, 400);
    // The chat may still be on its way to the question.
    await expect(async () => {
      await page.mouse.wheel(0, -2000);
      const deny = page.getByRole("button", { name: "Deny" });
      await expect(deny).not.toBeInViewport({ timeout: 500 });
    }).toPass();
    await write(page, "Yes");
  },
  "begun before the question": async ({ page, person, chat }) => {
    await field(page).pressSequentially("Ye");
    await ask(person, chat);
    await question(page).waitFor();
    await field(page).pressSequentially("s");
    await page.getByRole("button", { name: "Send", exact: true }).click();
  },
  "from a draft": async ({ page, person, chat }) => {
    await field(page).fill("Yes");
    await page.waitForTimeout(700);
    await ask(person, chat);
    await page.reload();
    await question(page).waitFor();
    await page.getByRole("button", { name: "Send", exact: true }).click();
  },
};

for (const [situation, answer] of Object.entries(WRITTEN)) {
  test(`a yes that is written ${situation} gives no leave`, async ({ page, person }) => {
    const address = await person.chat("Scout");
    const chat = chatOf(address);
    await page.goto(address);
    await field(page).waitFor();
    await answer({ page, person, chat });
    const written = async () => {
      const { messages } = await person.call("threads/get", chat);
      const last = messages.findLast(({ role }) => role === "user")?.blocks[0];
      return last?.kind === "text" && last.text;
    };
    await expect.poll(written, SOON).toMatch(/^(Yes|Ok)$/);
    expect(await answers(person, chat)).toEqual(["pending"]);
    // The chat may be on its way to what was written last, and take the button along.
    await pressAway(page.getByRole("button", { name: "Deny" }));
    await expect.poll(() => answers(person, chat)).toEqual(["deny"]);
  });
}

test("in a group, a yes is for the bot that has spoken last, and an order for the one that is named", async ({
  page,
  person,
}) => {
  const address = await person.chat("Launch team");
  const group = chatOf(address);
  await page.goto(address);
  await write(page, "@Nora question");
  await expect.poll(() => answers(person, group), SOON).toEqual(["pending"]);
  await write(page, "@Scout approve");
  await expect.poll(() => answers(person, group), SOON).toEqual(["pending", "pending"]);
  await write(page, "@Milo approve");
  await expect.poll(() => answers(person, group), SOON).toEqual(["pending", "pending", "pending"]);
  await expect(page.getByRole("button", { name: "Deny" })).toHaveCount(2);
  await write(page, "Yes");
  await expect.poll(() => answers(person, group), SOON).toEqual(["pending", "pending", "allow"]);
  // Else the buttons of this question would pass for those of the next.
  await expect(page.getByText("Allowed once")).toBeVisible();
  await write(page, "@Milo approve");
  await expect(page.getByRole("button", { name: "Deny" })).toHaveCount(2);
  await write(page, "@Milo yes");
  await expect.poll(() => latestAnswer(person, group), SOON).toBe("allow");
});

const YES = ["Yes", "Sim", "Sí", "Ja, bitte", "Ja", "Да", "はいお願いします", "是的", "好的谢谢"];

test("an immediate yes gives leave in each language", async ({ page, person }) => {
  const address = await person.chat("Scout");
  await page.goto(address);
  const allowed: string[] = [];
  for (const yes of YES) {
    await write(page, "approve");
    await page.getByRole("button", { name: "Deny" }).waitFor();
    await write(page, yes);
    allowed.push("allow");
    await expect.poll(() => answers(person, chatOf(address)), SOON).toEqual(allowed);
    await page.getByText("Sent to 214 people.").last().waitFor();
  }
});

test("on a call, a yes is for no question that was not heard there", async ({ page, person }) => {
  const { spoken, isSpeaking, say } = await speechOf(page);
  const address = await person.chat("Scout");
  const chat = chatOf(address);
  await callFrom(page, address);
  await ask(person, chat);
  await say("What is the weather");
  await expect.poll(spoken, SOON).toMatch(/Good question|I've noted it|That works/);
  await expect.poll(isSpeaking, SOON).toBe(false);
  await say("Yes, do it");
  await expect.poll(async () => (await callMessages(person, address)).length, SOON).toBe(4);
  expect(await answers(person, chat)).toEqual(["pending"]);
});

test("who shares no data any more can still refuse", async ({ page, person }) => {
  const address = await person.chat("Scout");
  await ask(person, chatOf(address));
  await person.call("aiConsent/revoke", { key: null });
  await page.goto(address);
  await page.getByRole("button", { name: "Deny" }).click();
  await expect.poll(() => latestAnswer(person, chatOf(address)), SOON).toBe("deny");
});
