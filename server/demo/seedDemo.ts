/** What the demo account finds when it signs in: bots at work, a group, months of messages. */
import { startRun } from "../bots/replies";
import { AI_RECIPIENT_KEYS } from "../procedures/aiConsent";
import type { Account } from "../world/Account";
import { addConnection } from "../world/connections";
import type { Bot } from "../world/records";
import type { Space } from "../world/Space";
import { addArtifacts } from "./artifacts";
import { seedFamily } from "./family";
import { addModels } from "./models";
import { keepNotes, writeNewsletters } from "./newsroom";
import { seedOutsideChats } from "./outsideChats";
import { addRules } from "./rules";
import { ago, DAY_MS, type Line, talk } from "./talk";
import { tripTalk } from "./trip";
import { seedVault } from "./vault";
import { addQuietRoutine, addWeather } from "./weather";

const MONTHS_OF_MESSAGES = 5_000;

/** A chat long enough to get lost in. */
function rememberMonths(space: Space, bot: Bot) {
  const lines = Array.from({ length: MONTHS_OF_MESSAGES / 2 }, (_, at): Line[] => [
    ["user", `Entry ${at + 1}: slept well, walked a lot.`],
    [bot, `Noted as entry ${at + 1}.`],
  ]).flat();
  const when = { lastMinutesAgo: 24 * 60, minutesApart: 35, isRead: true };
  talk(space.thread({ botId: bot.id }), lines, when);
}

/** The user asks, and the bot meets what its script holds for it. */
function askNow(account: Account, bot: Bot, wish: string, script: string) {
  const space = account.defaultSpace;
  const thread = space.thread({ botId: bot.id });
  if (!thread) return;
  talk(thread, [["user", wish]], { lastMinutesAgo: 1, isRead: true });
  startRun({ account, space, thread }, { botId: bot.id, text: script, trigger: "user" });
}

function addWork(account: Account, writer: Bot) {
  const space = account.defaultSpace;
  const { id: sectionId } = space.addSection("Work");
  const otto = space.addBot({ name: "Otto", title: "Newsletter", color: "#0EA5E9", sectionId });
  const about = { title: "Accounts", color: "#EAB308", notifyOnFinish: false };
  const ledger = space.addBot({ name: "Ledger", ...about, sectionId });
  writeNewsletters(space, otto, writer);
  askNow(account, otto, "Tell our readers about the new opening hours.", "approve");
  askNow(account, ledger, "Match this month's receipts.", "fail: 429 Too many requests");
}

function addRoutines(space: Space, nora: Bot, scout: Bot) {
  const week = {
    name: "Week ahead",
    prompt: "Tell me what the week brings.",
    crons: ["0 8 * * 1"],
  };
  addQuietRoutine(space, { ...week, botId: nora.id });
  const prices = { name: "Hotel prices", prompt: "Compare today's prices.", crons: [] };
  addQuietRoutine(space, { ...prices, botId: scout.id, webhookEnabled: true });
}

export function seedDemo(account: Account) {
  account.needsSignupSurvey = false;
  for (const key of AI_RECIPIENT_KEYS) account.allowedRecipients.add(key);
  seedVault(account);
  const calendar = { connectorId: "composio", provider: "calendar", displayName: "Calendar" };
  addConnection(account.defaultSpace, { ...calendar, status: "connected" });
  seedFamily(account);

  addRules(account);

  const space = account.defaultSpace;
  const nora = space.addBot({ name: "Nora", title: "Assistant", color: "#8B5CF6", pinned: true });
  const scout = space.addBot({ name: "Scout", title: "Research", color: "#10B981" });
  const milo = space.addBot({ name: "Milo", title: "Writing", color: "#F97316" });
  const diary = space.addBot({
    name: "Diary",
    title: "Remembers everything",
    color: "#3B82F6",
    pinned: true,
  });
  const iris = space.addBot({ name: "Iris", title: "Trips", color: "#EC4899", pinned: true });
  const atlas = space.addBot({ name: "Atlas", title: "Moving house", color: "#64748B" });
  addWork(account, milo);
  addRoutines(space, nora, scout);
  addWeather(space, account.id);
  keepNotes(milo);

  talk(
    space.thread({ botId: nora.id }),
    [
      ["user", "What's left for this week?"],
      [nora, "Three things: the **slides for Thursday**, the dentist, and your sister's birthday."],
      ["user", "Move the dentist to next week, please."],
      [nora, "Done. It's on Tuesday at 9:30 now."],
    ],
    { lastMinutesAgo: 6 },
  );
  talk(
    space.thread({ botId: scout.id }),
    [
      ["user", "Find me a quiet hotel near the station."],
      [scout, "I found two. The smaller one has rooms to the courtyard and good coffee."],
    ],
    { lastMinutesAgo: 190 },
  );
  talk(
    space.thread({ botId: milo.id }),
    [[milo, "The second draft is ready. I cut it by a third."]],
    { lastMinutesAgo: 1500 },
  );
  rememberMonths(space, diary);
  const lately = { lastMinutesAgo: 400, isRead: true };
  talk(space.thread({ botId: iris.id }), tripTalk(account, iris), lately);
  talk(
    space.thread({ botId: atlas.id }),
    [
      ["user", "That was the last box."],
      [atlas, "Then we're done. All addresses are changed."],
    ],
    { lastMinutesAgo: 60_000, isRead: true },
  );
  atlas.archivedAt = ago(40 * DAY_MS);

  seedOutsideChats(account, space, [nora, scout]);
  const team = space.addGroup("Launch team", [nora.id, scout.id, milo.id]);
  talk(
    space.thread({ groupId: team.id }),
    [
      ["user", "Who writes the announcement?"],
      [milo, "I do. Scout sends me the numbers first."],
      [scout, "They're in the table: 1,204 sign-ups, 38% from the newsletter."],
    ],
    { lastMinutesAgo: 1440 },
  );

  addArtifacts(account, [scout, milo, iris], team);

  const studio = account.addSpace("Studio");
  addModels(account, studio);
  const ines = studio.addBot({ name: "Ines", title: "Design", color: "#EC4899" });
  const palette = "The new palette is in the folder.";
  talk(studio.thread({ botId: ines.id }), [[ines, palette]], { lastMinutesAgo: 17_000 });
}
