import type { ThreadSnapshot } from "@/contract/thread/snapshots";
import { activateUiLocale } from "@/i18n/activeLocale";
import { groupMembersAtWork, localizeActivityLine, workingState } from "./workingState";

beforeEach(() => void activateUiLocale("en"));

const member = (botId: string) => ({ botId, name: botId, color: "#8B5CF6" });
const run = (botId: string, status: string) => ({ id: `run-${botId}`, botId, status });
const group = (activeRuns: object[], more = {}) =>
  ({ members: [member("nora"), member("milo")], messages: [], activeRuns, ...more }) as never;

test("a group shows each member at work once, and waits for those who wait for the user", () => {
  const snapshot: ThreadSnapshot = group([
    run("nora", "running"),
    run("nora", "queued"),
    run("milo", "waiting_input"),
    run("stranger", "running"),
  ]);
  expect(groupMembersAtWork(snapshot).map(({ botId }) => botId)).toEqual(["nora", "milo"]);
  const state = workingState({
    snapshot,
    inGroup: true,
    currentBot: undefined,
    currentStatus: undefined,
  });
  expect(state.working).toBe(true);
  expect(state.bots.map(({ id }) => id)).toEqual(["nora"]);
});

test("an empty list of runs outweighs an older single run", () => {
  expect(groupMembersAtWork(group([], { run: run("nora", "running") }))).toEqual([]);
});

test.each([
  ["Reading a from b from c", "Reading a from b from c"],
  ["Reading skill: plan from notes", "Reading skill: plan from notes"],
  ["Running: ls\n-la", "Running: ls\n-la"],
  ["Thinking hard", null],
])("the activity %j", (line, shown) => {
  expect(localizeActivityLine(line)).toBe(shown);
});
