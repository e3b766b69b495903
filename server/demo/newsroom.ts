/** Two bots that have worked on a newsletter together for weeks, and what one of them keeps. */
import { addWork, remember } from "../world/botNotes";
import { type Bot, newId } from "../world/records";
import type { Space } from "../world/Space";
import type { Thread } from "../world/Thread";
import { ago, DAY_MS, MINUTE_MS } from "./talk";

const EDITIONS = 60;
const TOPICS = ["the opening hours", "our new tools", "a reader's letter", "the summer party"];

/** Enough of it to fill several pages in both chats. */
export function writeNewsletters(space: Space, editor: Bot, writer: Bot) {
  const threads = [editor, writer].map((bot) => space.thread({ botId: bot.id }));
  const [editorsThread, writersThread] = threads;
  if (!editorsThread || !writersThread) return;
  for (let edition = 1; edition <= EDITIONS; edition += 1) {
    const topic = TOPICS[edition % TOPICS.length];
    const text = `Please write two lines about ${topic} for edition ${edition}.`;
    const answer = `**Edition ${edition}.** Two lines about ${topic}, short and friendly.`;
    const at = ago((EDITIONS - edition + 3) * DAY_MS);
    ask({ editor, writer, editorsThread, writersThread, text, answer, at });
  }
  for (const thread of [editorsThread, writersThread]) thread.readThrough = thread.cursor;
}

interface Exchange {
  editor: Bot;
  writer: Bot;
  editorsThread: Thread;
  writersThread: Thread;
  text: string;
  answer: string;
  at: string;
}

/** The editor's request and the writer's answer, as each of the two chats keeps them. */
function ask({ editor, writer, editorsThread, writersThread, text, answer, at }: Exchange) {
  const requestId = newId();
  const createdAt = at;
  const answeredAt = new Date(Date.parse(at) + MINUTE_MS).toISOString();
  const toWriter = { toBotId: writer.id, toBotName: writer.name } as const;
  const toEditor = { toBotId: editor.id, toBotName: editor.name } as const;
  const fromWriter = { fromBotId: writer.id, fromBotName: writer.name } as const;
  const fromEditor = { fromBotId: editor.id, fromBotName: editor.name } as const;
  const request = { text, intent: "request", requestId } as const;
  const result = { text: answer, intent: "result", requestId } as const;

  const byEditor = { role: "bot", botId: editor.id } as const;
  const sent = editorsThread.add({
    ...byEditor,
    createdAt,
    blocks: [{ kind: "bot_message_sent", ...toWriter, ...request }],
  });
  editorsThread.add({
    ...byEditor,
    createdAt: answeredAt,
    replyToMessageId: sent.id,
    blocks: [{ kind: "bot_message_received", ...fromWriter, ...result, hop: 1 }],
  });

  const byWriter = { role: "bot", botId: writer.id, runId: newId() } as const;
  const returnTo = { returnToMessageId: sent.id, hop: 0 };
  writersThread.add({
    ...byWriter,
    createdAt,
    blocks: [{ kind: "bot_message_received", ...fromEditor, ...request, ...returnTo }],
  });
  const said = { ...byWriter, createdAt: answeredAt };
  writersThread.add({ ...said, blocks: [{ kind: "text", text: answer }] });
  writersThread.add({ ...said, blocks: [{ kind: "bot_message_sent", ...toEditor, ...result }] });
}

const OPEN_WORK = [
  ["Ask Scout for the latest numbers", ""],
  ["Shorten the second draft", "The part about the history can go."],
  ["Find a title", ""],
  ["Check the names of all speakers", "Two of them have changed since spring."],
  ["Write the invitation", ""],
  ["Collect quotes from readers", ""],
] as const;

const MEMORIES = {
  "MEMORY.md": "# Milo\n\nShort sentences. No exclamation marks.\n",
  "style/words.md": "Say “people”, not “users”.\n",
  "style/length.md": "A newsletter has at most 300 words.\n",
  "people/readers.md": "Most of them read on the way to work.\n",
  "projects/launch.md": "The launch is on a Thursday. Nora keeps the slides.\n",
  "projects/book.md": "Chapter three still lacks an ending.\n",
};

const INSTRUCTIONS = [
  ["Write well.", "First version", 90],
  ["Write short texts.", "Edited", 30],
] as const;

/** Fills the chat settings of a bot. */
export function keepNotes(bot: Bot) {
  for (const [title, notes] of [...OPEN_WORK].reverse())
    addWork(bot, { title, notes, status: "open" });
  for (const [path, content] of Object.entries(MEMORIES)) remember(bot, path, content);
  bot.instructions = "Write short, friendly texts. Ask when a fact is missing.";
  bot.description = "Writes and edits. Send it notes, and it makes a text of them.";
  bot.instructionHistory = [...INSTRUCTIONS].reverse().map(([instructions, reason, days]) => ({
    id: newId(),
    instructions,
    reason,
    createdAt: ago(days * DAY_MS),
  }));
}
