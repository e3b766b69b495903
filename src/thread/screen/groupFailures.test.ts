import { afterRunEvent, openFailures } from "./groupFailures";

const at = (minute: number) => new Date(Date.UTC(2026, 0, 1, 9, minute)).toISOString();
const event = (type: string, botId: string, runId: string, minute: number, payload = {}) =>
  ({ type, botId, runId, createdAt: at(minute), payload }) as never;
const fails = (botId: string, runId: string, minute: number) =>
  event("run.failed", botId, runId, minute, { error: "503 Overloaded" });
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

test("who opens the chat later finds the failure that the chat holds, until its bot works again", () => {
  const failed = { id: "1", botId: "nora", status: "failed", error: "402 No credit" };
  const chat = {
    run: { ...failed, createdAt: at(2), completedAt: at(5) },
    activeRuns: [],
  } as never;
  expect(openFailures(new Map(), chat, [writes(3)])).toEqual([
    { runId: "1", botId: "nora", error: "402 No credit" },
  ]);
  expect(names(heard(event("run.completed", "nora", "2", 6)), chat, [writes(3)])).toEqual([]);
});
