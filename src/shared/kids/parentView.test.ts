import { isShownIn, mayParentRead, type WrittenMessage } from "./parentView";

/** Written at three, when no judge could be asked, and judged at six. */
const ABUSE = { writtenAt: "2026-03-02T15:00:00Z", judgedAt: "2026-03-02T18:00:00Z" };
const NEXT_WEEK = "2026-03-09T12:00:00Z";

const message = (createdAt: string, more: Partial<WrittenMessage> = {}): WrittenMessage => ({
  createdAt,
  text: "ganhei um gato",
  isSchoolwork: false,
  ...more,
});
const lesson = { isSchoolwork: true };

test.each<[string, WrittenMessage, boolean]>([
  ["before it", message("2026-03-02T14:30:00Z"), true],
  ["as it was told", message("2026-03-02T14:31:00Z"), false],
  ["just after it", message("2026-03-02T15:29:00Z"), false],
  ["before anybody knew of it", message("2026-03-02T17:59:00Z"), true],
  ["once it was known", message("2026-03-02T18:00:00Z"), false],
  ["a day later", message("2026-03-03T18:00:00Z"), true],
  ["for school as it was told", message("2026-03-02T15:01:00Z", lesson), true],
  ["of harm in a lesson", message(NEXT_WEEK, { ...lesson, text: "meu pai me bateu" }), false],
])("a parent reads what the child wrote %s", (_, written, isRead) => {
  const told = { abuse: [ABUSE], kept: [ABUSE.writtenAt] };
  expect(mayParentRead(written, told, NEXT_WEEK)).toBe(isRead);
});

test("a talk waits until it is over, and for good if it called for help", () => {
  const [at, soon, over] = ["12:00", "12:29", "12:30"].map((time) => `2026-03-02T${time}:00Z`);
  const mayRead = (now = "", kept: string[] = []) =>
    mayParentRead(message(at ?? ""), { abuse: [], kept }, now);
  expect([mayRead(soon), mayRead(over), mayRead(over, [soon ?? ""])]).toEqual([false, true, false]);
});

test("a teenager's talk shows in the session that wrote it alone", () => {
  const told = { abuse: [], kept: [] };
  const written = { ...message("2026-03-02T12:00:00Z"), sessionId: "own" };
  const shows = (id: string, ageBand: "10-12" | "13-15") =>
    isShownIn({ id, ageBand }, written, told, NEXT_WEEK);
  expect([shows("own", "13-15"), shows("new", "13-15"), shows("new", "10-12")]).toEqual([
    true,
    false,
    true,
  ]);
});
