import { afterRunEvent, openFailures, withRecentRuns } from "./groupFailures";

const at = (minute: number) => new Date(Date.UTC(2026, 0, 1, 9, minute)).toISOString();
const event = (type: string, botId: string, runId: string, minute: number, payload = {}) =>
  ({ type, botId, runId, createdAt: at(minute), payload }) as never;
const fails = (botId: string, runId: string, minute: number) =>
  event("run.failed", botId, runId, minute, { error: "503 Overloaded" });
const row = (botId: string, status: string, minute: number, trigger = "user") =>
  ({ botId, runId: `${botId} ${minute}`, status, trigger, updatedAt: at(minute) }) as never;
const writes = (minute: number) => ({ role: "user", createdAt: at(minute) }) as never;
const quiet = { run: null, activeRuns: [] };
const heard = (...events: never[]) => events.reduce(afterRunEvent, new Map());
const names = (...given: Parameters<typeof openFailures>) =>
  openFailures(...given).map(({ botId }) => botId);

test("each bot that failed is told, until it works again or the user writes", () => {
  const both = heard(fails("milo", "1", 2), fails("nora", "2", 1));
  expect(names(both, quiet, [writes(0)])).toEqual(["nora", "milo"]);
  expect(names(both, quiet, [writes(0), writes(3)])).toEqual([]);
  expect(names(both, quiet, [])).toEqual([]);
  const again = afterRunEvent(both, event("run.started", "nora", "3", 4));
  expect(names(again, quiet, [writes(0)])).toEqual(["milo"]);
});

test("a run in the background ends for itself", () => {
  const started = event("run.started", "milo", "1", 1, { trigger: "tickets" });
  expect(names(heard(started, fails("milo", "1", 2)), quiet, [writes(0)])).toEqual([]);
});

test("who opens the chat later finds them in the list of runs, and the reason where the chat has it", () => {
  const rows = [
    row("nora", "failed", 5),
    row("milo", "completed", 4),
    row("milo", "failed", 3),
    row("scout", "failed", 2),
    row("lena", "failed", 2, "tickets"),
    row("vera", "failed", 2),
  ];
  const known = withRecentRuns(heard(event("run.completed", "vera", "9", 6)), rows);
  const run = { id: "nora 5", status: "failed", error: "402 No credit" };
  const chat = { run, activeRuns: [{ botId: "scout" }] } as never;
  expect(openFailures(known, chat, [writes(1)])).toEqual([
    { runId: "nora 5", botId: "nora", error: "402 No credit" },
  ]);
});
