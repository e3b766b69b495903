/** A bot that works by itself: a morning routine with a month behind it, and one it may not lose. */
import { type Bot, newId, type Routine, type Run } from "../world/records";
import type { NewRoutine, Space } from "../world/Space";
import { planNextRun } from "../world/schedules";
import type { Thread } from "../world/Thread";
import { DAY_MS, MINUTE_MS } from "./talk";

const HOUR_MS = 60 * MINUTE_MS;
const MORNING = 7;
const FORECASTS = [
  "Sunny, 21 °C. No umbrella today.",
  "Rain from noon on, 14 °C. The trains run on time.",
  "Fog until ten, then bright. 17 °C.",
];
/** How some of the mornings went wrong, by how many days ago. */
const FAILURES: Record<number, { error: string; said?: string }> = {
  3: { error: "429 Too many requests" },
  9: { error: "The weather service did not answer", said: "I couldn't reach the weather service." },
};
/** The last one is more than a year old. */
const MORNINGS = [...Array.from({ length: 29 }, (_, at) => at + 1), 380];

/** Adds a routine that stays quiet for an hour, so that nobody who tries the demo is interrupted. */
export function addQuietRoutine(space: Space, routine: Omit<NewRoutine, "timezone">): Routine {
  const added = space.addRoutine({ timezone: "UTC", ...routine });
  planNextRun(added, new Date(Date.now() + HOUR_MS));
  return added;
}

export function addWeather(space: Space, userId: string) {
  const gale = space.addBot({ name: "Gale", title: "Weather", color: "#3EC5A8" });
  const thread = space.thread({ botId: gale.id });
  const prompt = "Look at today's weather and tell me what to wear.";
  const about = { name: "Morning weather", prompt, crons: [`0 ${MORNING} * * *`] };
  const routine = addQuietRoutine(space, { ...about, botId: gale.id });
  addQuietRoutine(space, {
    botId: gale.id,
    name: "Storm warnings",
    prompt: "Warn everybody before a storm.",
    crons: ["*/45 * * * *"],
    active: false,
    editable: false,
  });
  if (!thread) return;
  for (const days of [...MORNINGS].reverse()) wakeUp(thread, gale, routine, userId, days);
  thread.readThrough = thread.cursor;
}

function wakeUp(
  thread: Thread,
  bot: Bot,
  { id: routineId }: Routine,
  userId: string,
  days: number,
) {
  const morning = new Date(Date.now() - days * DAY_MS);
  morning.setUTCHours(MORNING, 0, 0, 0);
  const createdAt = morning.toISOString();
  const completedAt = new Date(morning.getTime() + MINUTE_MS).toISOString();
  const { error = null, said } = FAILURES[days] ?? { said: FORECASTS[days % FORECASTS.length] };
  const run: Run = {
    id: newId(),
    userId,
    botId: bot.id,
    threadId: thread.id,
    taskId: newId(),
    status: error ? "failed" : "completed",
    trigger: "routine",
    routineId,
    modelProvider: null,
    modelId: null,
    error,
    startedAt: createdAt,
    completedAt,
    createdAt,
  };
  thread.runs.push(run);
  if (!said) return;
  const author = { role: "bot", botId: bot.id, runId: run.id } as const;
  thread.add({ ...author, blocks: [{ kind: "text", text: said }], createdAt: completedAt });
}
