/*
 * Checks the rules that span several fields of a routine or its watch, the defaults, and how an
 * update differs from a new routine. The tables with expected issues compare the complete list in
 * order, so an additional issue fails a case as much as a missing one.
 */
import { CreateRoutineInput, RoutineWatchSchema, UpdateRoutineInput } from "./routines";

const routine = { botId: "b", name: "News", prompt: "Read the news" };
const files = { kind: "files", paths: ["notes"] };
const noTrigger = ["crons", "Add a schedule, webhook, GitHub, message, or change trigger"];
const modelPair = ["modelId", "Model provider and model id must both be set or both cleared"];
/**
 * All five triggers are switched off explicitly, because an update is refused only when none of
 * them is left out.
 */
const withoutTriggers = {
  routineId: "r",
  crons: [],
  webhookEnabled: false,
  githubEnabled: false,
  messageProvider: null,
  watch: null,
};

/**
 * Gives undefined for accepted input, since a successful parse has no error; undefined in the
 * tables therefore means valid. Paths are joined with dots, so ["crons"] becomes "crons".
 */
function issues(
  schema: typeof CreateRoutineInput | typeof RoutineWatchSchema | typeof UpdateRoutineInput,
  input: unknown,
) {
  return schema
    .safeParse(input)
    .error?.issues.map(({ path, message }) => [path.join("."), message]);
}

// In the last case the model id defaults to null beside provider "p", which is half a pair. That
// branch comes first, so the thinking level is not reported as well, while the trigger rule still
// runs and adds its own issue.
test.each([
  ["needs a trigger", {}, [noTrigger]],
  ["may be set off by a webhook", { webhookEnabled: true }, undefined],
  ["may be set off by a change", { watch: files }, undefined],
  [
    "has no schedule beside a change",
    { watch: files, crons: ["0 8 * * *"] },
    [["watch", "A change trigger checks on its own interval; remove the schedule"]],
  ],
  [
    "thinks only with a model",
    { webhookEnabled: true, thinkingLevel: "off" },
    [["thinkingLevel", "Pick a model for this routine first"]],
  ],
  [
    "reports every broken rule",
    { modelProvider: "p", thinkingLevel: "low" },
    [modelPair, noTrigger],
  ],
])("a new routine %s", (_, more, expected) => {
  expect(issues(CreateRoutineInput, { ...routine, ...more })).toEqual(expected);
});

test("a new routine is paused, and its watch looks every quarter of an hour", () => {
  expect(CreateRoutineInput.parse({ ...routine, watch: files })).toMatchObject({
    active: false,
    watch: { everyMinutes: 15 },
  });
});

// The missing members are optional in the object itself, so these messages come from the
// refinements that look at `kind`.
test.each([
  ["files without a path", { kind: "files" }, [["paths", "Add a file or folder to watch"]]],
  ["a command that is missing", { kind: "command" }, [["command", "Add a command to run"]]],
  ["a tool that is missing", { kind: "tool" }, [["tool", "Pick a tool to check"]]],
  [
    "fields of files",
    { ...files, track: ["size"] },
    [["track", "Tracked fields apply to a command or tool"]],
  ],
  ["fields of a command", { kind: "command", command: "ls", track: ["size"] }, undefined],
])("a watch of %s", (_, watch, expected) => {
  expect(issues(RoutineWatchSchema, watch)).toEqual(expected);
});

// An undefined watch is not null, so it may still exist and the update passes.
test.each([
  ["removes every trigger", withoutTriggers, [noTrigger]],
  ["leaves one alone", { ...withoutTriggers, watch: undefined }, undefined],
])("a change that %s", (_, changes, expected) => {
  expect(issues(UpdateRoutineInput, changes)).toEqual(expected);
});

// The name of 51 letters is one over the limit of 50.
test.each([
  ["Slack.v2_x-1", true],
  ["my chat", false],
  ["a/b", false],
  ["a".repeat(51), false],
])("messages of %p can start a routine: %p", (messageProvider, valid) => {
  expect(UpdateRoutineInput.safeParse({ routineId: "r", messageProvider }).success).toBe(valid);
});
