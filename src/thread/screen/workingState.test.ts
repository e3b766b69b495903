import type { ThreadSnapshot } from "@/contract/thread/snapshots";
import { activateUiLocale } from "@/i18n/activeLocale";
import { groupBotsAtWork, localizeActivityLine, workingState } from "./workingState";

beforeEach(() => void activateUiLocale("en"));

const member = (botId: string) => ({ botId, name: botId, color: "#8B5CF6" });
const run = (botId: string, status: string) => ({ id: `run-${botId}`, botId, status });
const group = (activeRuns: object[], more = {}) =>
  ({ members: [member("nora"), member("milo")], messages: [], activeRuns, ...more }) as never;

const roster = [{ id: "left", name: "Lena", color: "#8B5CF6" }] as never;

test("a group shows each bot at work once, also who was taken out of it, and waits for those who wait for the user", () => {
  const snapshot: ThreadSnapshot = group([
    run("nora", "running"),
    run("nora", "queued"),
    run("milo", "waiting_input"),
    run("left", "running"),
    run("stranger", "running"),
  ]);
  expect(groupBotsAtWork(snapshot, roster).map(({ id }) => id)).toEqual(["nora", "milo", "left"]);
  const state = workingState({
    snapshot,
    inGroup: true,
    currentBot: undefined,
    currentStatus: undefined,
    roster: { mentionBots: roster },
  });
  expect(state.working).toBe(true);
  expect(state.bots.map(({ id }) => id)).toEqual(["nora", "left"]);
});

test("an empty list of runs outweighs an older single run", () => {
  expect(groupBotsAtWork(group([], { run: run("nora", "running") }), [])).toEqual([]);
});

test.each([
  ["Reading a from b from c", "Reading a from b from c"],
  ["Reading skill: plan from notes", "Reading skill: plan from notes"],
  ["Running: ls\n-la", "Running: ls\n-la"],
  ["Thinking hard", null],
])("the activity %j", (line, shown) => {
  expect(localizeActivityLine(line)).toBe(shown);
});
