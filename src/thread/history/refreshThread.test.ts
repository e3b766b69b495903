import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import type { Run, ThreadSnapshot } from "@/contract/thread/snapshots";
import { withLiveMessages, withShownHistory } from "./refreshThread";

const message = (id: string, runId?: string, blocks: ThreadMessage["blocks"] = []) =>
  ({ id, role: "bot", blocks, ...(runId && { runId }) }) as ThreadMessage;
const helper = (agentId: string): ThreadMessage["blocks"][number] => ({
  kind: "subagent",
  agentId,
  name: "",
  task: "",
  status: "running",
});
const chat = (messages: ThreadMessage[], runs: [id: string, status: string][] = []) =>
  ({
    threadId: "t1",
    messages,
    run: null,
    activeRuns: runs.map(([id, status]) => ({ id, status }) as Run),
  }) as unknown as ThreadSnapshot;
const idsOf = ({ messages }: ThreadSnapshot) => messages.map(({ id }) => id);

const shown = chat([message("m1"), message("progress:r1", "r1"), message("subagent:a1", "r1")]);

test.each<[string, ThreadSnapshot, string[]]>([
  [
    "a reply that is being written stays, after what is stored",
    chat([message("m1"), message("m2")], [["r1", "running"]]),
    ["m1", "m2", "progress:r1", "subagent:a1"],
  ],
  ["one whose run has ended goes", chat([message("m1"), message("m2", "r1")]), ["m1", "m2"]],
  [
    "one whose run waits for the user goes",
    chat([message("m1")], [["r1", "waiting_input"]]),
    ["m1"],
  ],
  [
    "a helper that is stored by now shows once",
    chat([message("m1"), message("m2", "r1", [helper("a1")])], [["r1", "running"]]),
    ["m1", "m2", "progress:r1"],
  ],
])("%s", (_, fetched, ids) => {
  expect(idsOf(withLiveMessages(shown, fetched))).toEqual(ids);
});

test("another chat takes nothing over", () => {
  const other = { ...chat([], [["r1", "running"]]), threadId: "t2" };
  expect(withLiveMessages(shown, other)).toBe(other);
});

test.each([
  ["of the chat as it was fetched before", { cursor: 5, olderCursor: 1 }, 30, 1],
  ["of this device's own copy, which names none", { olderCursor: null }, 30, 10],
  ["of that copy, where the server knows no older ones", { olderCursor: null }, null, null],
])("older messages follow on the first one %s", (_, held, olderCursor, follows) => {
  const messages = (...seqs: number[]) => seqs.map((seq) => ({ ...message(`m${seq}`), seq }));
  const shown = { ...chat(messages(10, 30)), cursor: undefined, ...held } as never;
  const fetched = { ...chat(messages(30, 40)), cursor: 6, olderCursor };
  const { olderCursor: next, ...kept } = withShownHistory(shown, fetched);
  expect(idsOf(kept as ThreadSnapshot)).toEqual(["m10", "m30", "m40"]);
  expect(next).toBe(follows);
});
