/** Bots ask before they send, buy or delete. Only who has read what is asked gives them leave. */
import type { Page } from "@playwright/test";
import { expect, pressAway, test, write } from "./person";
import { answers, ask, chatOf, latestAnswer } from "./questions";
import { callFrom, callMessages, SOON, speechOf } from "./speech";

const question = (page: Page) => page.getByText("Send the newsletter to 214 people?").last();
const field = (page: Page) => page.getByRole("textbox", { name: /^Message / });
const allow = (page: Page) => page.getByRole("button", { name: "Allow once" });

const YES = [
  ...["Yes", "Ok, do it", "Sim", "Sí", "Ja, bitte", "Ja, graag", "Да", "はいお願いします"],
  ...["是的", "好的谢谢"],
];

test("a yes that is written gives no leave in any language, and a press does", async ({
  page,
  person,
}) => {
  const address = await person.chat("Scout");
  const chat = chatOf(address);
  await page.goto(address);
  // Begun before the question, as a draft.
  await field(page).fill("Yes");
  await page.waitForTimeout(700);
  await ask(person, chat);
  await page.reload();
  await question(page).waitFor();
  await page.getByRole("button", { name: "Send", exact: true }).click();
  for (const yes of YES) await write(page, yes);
  const written = async () => {
    const { messages } = await person.call("threads/get", chat);
    return messages.filter(({ role }) => role === "user").length;
  };
  await expect.poll(written, SOON).toBeGreaterThan(YES.length);
  expect(await answers(person, chat)).toEqual(["pending"]);

  await pressAway(allow(page));
  await expect.poll(() => answers(person, chat), SOON).toEqual(["allow"]);
});

test("a reply gives leave by the name of its button alone", async ({ page, person }) => {
  const address = await person.chat("Scout");
  const chat = chatOf(address);
  await ask(person, chat);
  await page.goto(address);
  for (const [text, reply, answer] of [
    ["Yes", /^(Good question|Done\. I've|That works)/, "pending"],
    ["Always allow", "Sent to 214 people.", "always"],
  ] as const) {
    await page.getByText("POST https://api.example.com/v1/messages").click({ delay: 700 });
    await page.getByRole("menuitem", { name: "Reply" }).click();
    await write(page, text);
    await page.getByText(reply).last().waitFor();
    expect(await answers(person, chat)).toEqual([answer]);
  }
});

test("in a group, a text answers the newest question, or that of the bot it names", async ({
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
  for (const text of ["Yes", "@Scout yes", "@Milo go on"]) await write(page, text);
  await write(page, "@Nora Spring");
  await expect.poll(() => answers(person, group), SOON).toEqual(["Spring", "pending"]);
});

test("an answer arrives also when the bot has said more since", async ({ page, person }) => {
  const address = await person.chat("Scout");
  const chat = chatOf(address);
  await ask(person, chat, "question");
  await person.call("threads/send", { ...chat, text: "Hello", clientNonce: crypto.randomUUID() });
  const newest = async () => (await person.call("threads/get", chat)).messages.at(-1)?.role;
  await expect.poll(newest, SOON).toBe("bot");
  await page.goto(address);
  await page.getByRole("textbox", { name: "Answer" }).waitFor();
  await write(page, "Spring");
  await page.getByText("The report is called “Spring”.").last().waitFor();
});

test("a code is not sent as a message by mistake", async ({ page, person }) => {
  const address = await person.chat("Scout");
  const chat = chatOf(address);
  await ask(person, chat, "secret");
  await page.goto(address);
  await page.getByRole("textbox", { name: "Code" }).waitFor();
  await write(page, "4711");
  await page.getByRole("alertdialog").getByRole("button", { name: "Cancel" }).click();
  await expect(field(page)).toHaveValue("4711");
  await write(page, "Which code?");
  await expect(field(page)).toHaveValue("");
  await write(page, "4711");
  await page.getByRole("alertdialog").getByRole("button", { name: "Send" }).click();
  await expect(field(page)).toHaveValue("");
  expect(await answers(person, chat)).toEqual(["pending"]);
});

test("a bot gets the tools of a server, or does not, on the card that asks", async ({
  page,
  person,
}) => {
  const address = await person.chat("Scout");
  await page.goto(address);
  const endpoint = `${new URL(page.url()).origin}/tools/open/mcp`;
  for (const [slug, button, outcome] of [
    ["first", "Not now", "Dismissed. Reconnect anytime from MCP settings."],
    ["second", "Approve", "Connected."],
  ] as const) {
    const server = { slug, name: slug, transport: "streamable_http", endpoint } as const;
    await person.call("mcp/servers/create", { ...server, endpoint: `${endpoint}?of=${slug}` });
    await write(page, "toolbox");
    await expect(page.getByText(`/tools/open/mcp?of=${slug}`)).toBeVisible();
    await pressAway(page.getByRole("button", { name: button }));
    await expect(page.getByText(outcome)).toBeVisible();
  }
  await page.reload();
  await expect(page.getByText("Connected.")).toBeVisible();
  await expect(page.getByText(/^Dismissed\./)).toBeVisible();
});

/** Notes each line of a command that was ever in sight. */
const watchLines = (page: Page) =>
  page.evaluate(() => {
    const seen = new Set<string>();
    Object.assign(window, { seen });
    const look = () => {
      const text = [...document.querySelectorAll("div")].findLast(
        ({ firstChild, textContent }) =>
          firstChild instanceof Text && textContent?.startsWith("line 1:"),
      )?.firstChild;
      let at = 0;
      for (const line of text?.textContent?.split("\n") ?? []) {
        const range = document.createRange();
        range.setStart(text as Text, at);
        range.setEnd(text as Text, at + line.length);
        const { left, top, bottom } = range.getBoundingClientRect();
        const isShown = [top + 3, bottom - 3].every((height) =>
          document.elementFromPoint(left + 3, height)?.contains(text as Text),
        );
        if (isShown) seen.add(line);
        at += line.length + 1;
      }
      requestAnimationFrame(look);
    };
    look();
  });

for (const [width, height] of [
  [412, 915],
  [360, 640],
  [915, 412],
] as const) {
  test(`who allows fifty lines has had each before them, at ${width} × ${height}`, async ({
    page,
    person,
  }) => {
    await page.setViewportSize({ width, height });
    const address = await person.chat("Scout");
    const chat = chatOf(address);
    const lines = Array.from({ length: 50 }, (_, at) => `line ${at + 1}: cp a${at} b${at}`);
    await page.goto(address);
    await field(page).waitFor();
    await watchLines(page);
    await ask(person, chat, `approve: ${lines.join("\n")}`);
    await allow(page).waitFor();
    while (await allow(page).isVisible()) {
      await allow(page)
        .click({ timeout: 2_000 })
        .catch(() => {});
    }
    await expect.poll(() => answers(person, chat), SOON).toEqual(["allow"]);
    const seen = await page.evaluate(() => [...(window as unknown as { seen: string[] }).seen]);
    expect(lines.filter((line) => !seen.includes(line))).toEqual([]);
  });
}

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
