import { NO_ROW_KEYS, nextRowKeys, rowKey } from "./rowKeys";

const live = (runId: string) => ({ id: `progress:${runId}`, runId });
const stored = (id: string, runId?: string) => ({ id, runId });

test("a finished answer keeps the row in which it grew, and what its run writes next has another", () => {
  const chat = [stored("m1"), stored("m2", "a")];
  const steps = [
    [...chat, live("a"), live("b")],
    [...chat, stored("m3", "a"), live("b")],
    [...chat, stored("m3", "a"), live("b"), live("a")],
    [...chat, stored("m3", "a"), stored("m4", "b"), stored("m5", "a"), live("a")],
  ];
  let keys = NO_ROW_KEYS;
  const seen = steps.map((messages) => {
    keys = nextRowKeys(keys, messages);
    return messages.map(({ id }) => rowKey(keys, id));
  });
  expect(seen).toEqual([
    ["m1", "m2", "progress:a", "progress:b"],
    ["m1", "m2", "progress:a", "progress:b"],
    ["m1", "m2", "progress:a", "progress:b", "progress:a+"],
    ["m1", "m2", "progress:a", "progress:b", "progress:a+", "progress:a++"],
  ]);
});
