import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import type { Run, ThreadSnapshot } from "@/contract/thread/snapshots";
import { withLiveMessages } from "./refreshThread";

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
