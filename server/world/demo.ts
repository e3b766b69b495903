/** What the demo account finds when it signs in: bots at work, a group, months of messages. */
import type { Account } from "./Account";
import type { Message } from "./records";
import type { Space } from "./Space";

/**
 * Fills an account with bots, chats, a group and a second space by calling the same methods that
 * live use calls. Messages are dated back from the present, so the chats look equally recent
 * whenever the seeding runs. A thread numbers messages in the order they are added, whatever their
 * dates say, so each chat is written oldest first.
 */
const MINUTE_MS = 60_000;
const DAY_MS = 24 * 60 * MINUTE_MS;

type Line = [role: "user" | "bot", text: string];

const ago = (ms: number) => new Date(Date.now() - ms).toISOString();

/**
 * Bot messages carry the bot's id and user messages carry none. The read mark is left alone, so a
 * bot's line here counts as unread.
 */
function talk(space: Space, botId: string, lines: readonly Line[], lastMinutesAgo: number) {
  const thread = space.thread({ botId });
  lines.forEach(([role, text], at) => {
    // Lines lie two minutes apart and the last one is lastMinutesAgo old: four lines with 6 are
    // dated 12, 10, 8 and 6 minutes ago.
    const createdAt = ago((lastMinutesAgo + (lines.length - 1 - at) * 2) * MINUTE_MS);
    const author = role === "bot" ? { botId } : {};
    thread?.add({ role, ...author, createdAt, blocks: [{ kind: "text", text }] });
  });
}

const MONTHS_OF_MESSAGES = 5_000;

/** A chat long enough to get lost in. */
function rememberMonths(space: Space, botId: string) {
  const thread = space.thread({ botId });
  for (let at = 0; at < MONTHS_OF_MESSAGES; at += 1) {
    const role: Message["role"] = at % 2 === 0 ? "user" : "bot";
    // Two messages share an entry, the user's and the bot's reply: 0 and 1 give entry 1, 4998 and
    // 4999 give entry 2500.
    const entry = Math.floor(at / 2) + 1;
    const text =
      role === "user" ? `Entry ${entry}: slept well, walked a lot.` : `Noted as entry ${entry}.`;
    // Spreads the messages evenly over 120 days that end a day ago: the first is 121 days old, the
    // last about a day and 35 minutes.
    const createdAt = ago(((MONTHS_OF_MESSAGES - at) / MONTHS_OF_MESSAGES) * 120 * DAY_MS + DAY_MS);
    const author = role === "bot" ? { botId } : {};
    thread?.add({ role, ...author, createdAt, blocks: [{ kind: "text", text }] });
  }
  // Runs after the loop, when the cursor is the last message's seq, so none of these replies
  // counts as unread.
  if (thread) thread.readThrough = thread.cursor;
}

export function seedDemo(account: Account) {
  account.needsSignupSurvey = false;
  account.allowedRecipients.add("script");
  const space = account.defaultSpace;
  const nora = space.addBot({ name: "Nora", title: "Assistant", color: "#8B5CF6", pinned: true });
  const scout = space.addBot({ name: "Scout", title: "Research", color: "#10B981" });
  const milo = space.addBot({ name: "Milo", title: "Writing", color: "#F97316" });
  const diary = space.addBot({ name: "Diary", title: "Remembers everything", color: "#3B82F6" });
  space.addBot({ name: "Ledger", title: "Accounts", color: "#EAB308", notifyOnFinish: false });

  talk(
    space,
    nora.id,
    [
      ["user", "What's left for this week?"],
      [
        "bot",
        "Three things: the **slides for Thursday**, the dentist, and your sister's birthday.",
      ],
      ["user", "Move the dentist to next week, please."],
      ["bot", "Done. It's on Tuesday at 9:30 now."],
    ],
    6,
  );
  talk(
    space,
    scout.id,
    [
      ["user", "Find me a quiet hotel near the station."],
      ["bot", "I found two. The smaller one has rooms to the courtyard and good coffee."],
    ],
    190,
  );
  talk(space, milo.id, [["bot", "The second draft is ready. I cut it by a third."]], 1500);
  rememberMonths(space, diary.id);

  // The group takes bot ids, so its bots have to be added first.
  const team = space.addGroup("Launch team", [nora.id, scout.id, milo.id]);
  const thread = space.thread({ groupId: team.id });
  thread?.add({
    role: "user",
    createdAt: ago(DAY_MS),
    blocks: [{ kind: "text", text: "Who writes the announcement?" }],
  });
  // A smaller offset is a later time: this answer comes one minute after the question.
  thread?.add({
    role: "bot",
    botId: milo.id,
    createdAt: ago(DAY_MS - MINUTE_MS),
    blocks: [{ kind: "text", text: "I do. Scout sends me the numbers first." }],
  });

  const studio = account.addSpace("Studio");
  const ines = studio.addBot({ name: "Ines", title: "Design", color: "#EC4899" });
  talk(studio, ines.id, [["bot", "The new palette is in the folder."]], 3000);
}
