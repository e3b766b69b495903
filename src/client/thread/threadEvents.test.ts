import type { ProductEvent, ThreadMessage } from "@/contract/thread/messagesAndEvents";
import type { ThreadSnapshot } from "@/contract/thread/snapshots";
import { applyMobileThreadEvent, applyStreamedThreadEvent } from "./threadEvents";

const chat = (parts: object = {}) =>
  ({
    threadId: "thread",
    cursor: 5,
    messages: [],
    olderCursor: null,
    run: null,
    ...parts,
  }) as unknown as ThreadSnapshot;
const event = (type: string, parts: object = {}) =>
  ({
    id: "event",
    seq: 6,
    type,
    botId: "ada",
    runId: "new",
    payload: {},
    ...parts,
  }) as unknown as ProductEvent;
const run = (id: string, status: string) => ({ id, status, botId: "ada" });
const message = (id: string, parts: object = {}) =>
  ({
    id,
    seq: 1,
    createdAt: "then",
    role: "bot",
    blocks: [],
    ...parts,
  }) as unknown as ThreadMessage;
const helper = (runId: string, status: string, result?: string) =>
  message(`subagent:${runId}`, {
    seq: undefined,
    runId,
    blocks: [{ kind: "subagent", agentId: runId, status, ...(result && { result }) }],
  });
const failed = run("old", "failed");

test.each<[string, ThreadSnapshot, ProductEvent[], object]>([
  [
    "a stored message takes the place of what was live of it and of its helper",
    chat({ messages: [message("one"), helper("new", "running")] }),
    [
      event("thread.progress", { payload: { delta: "Hel" } }),
      event("thread.message.created", {
        payload: { messageId: "two", seq: 2, blocks: [{ kind: "subagent", agentId: "new" }] },
      }),
    ],
    { messages: [{ id: "one" }, { id: "two", seq: 2 }] },
  ],
  [
    "what can't be read of a new message is left out of it",
    chat(),
    [
      event("thread.message.created", {
        payload: { messageId: "one", blocks: [{ kind: "text", text: 7 }, null, { kind: "meta" }] },
      }),
    ],
    { messages: [{ id: "one", blocks: [{ kind: "meta" }] }] },
  ],
  [
    "answers that grow side by side keep their places, below what is finished",
    chat({ messages: [message("one")] }),
    [
      event("thread.progress", { runId: "a", createdAt: "10:00", payload: { delta: "A" } }),
      event("thread.progress", { runId: "b", payload: { delta: "B" } }),
      event("thread.progress", { runId: "a", createdAt: "10:01", payload: { delta: "a" } }),
      event("thread.progress", { runId: "c", payload: { delta: "C" } }),
      event("thread.message.created", { runId: "c", payload: { messageId: "three", seq: 3 } }),
      event("thread.message.created", { runId: "d", payload: { messageId: "two", seq: 2 } }),
    ],
    {
      messages: [
        { id: "one" },
        { id: "two" },
        { id: "three" },
        { id: "progress:a", createdAt: "10:00", blocks: [{ text: "Aa" }] },
        { id: "progress:b" },
      ],
    },
  ],
  [
    "a message that changes stays where it stands and as old as it is",
    chat({ messages: [message("one"), message("two", { seq: 2 })] }),
    [event("thread.message.updated", { createdAt: "now", payload: { messageId: "one" } })],
    { messages: [{ id: "one", seq: 1, createdAt: "then" }, { id: "two" }] },
  ],
  [
    "a new run replaces a failed one in a bot's chat",
    chat({ run: failed }),
    [event("run.started")],
    { run: { id: "new", status: "running" }, activeRuns: [{ id: "new" }] },
  ],
  [
    "in a group the failure stays readable",
    chat({ groupId: "group", run: failed }),
    [event("run.started")],
    { run: failed, activeRuns: [{ id: "new" }] },
  ],
  [
    "work in the background is not shown",
    chat(),
    [event("run.started", { payload: { trigger: "tickets" } })],
    { cursor: 6, run: null },
  ],
  [
    "when the shown run ends, another one at work is shown",
    chat({ run: run("new", "running"), activeRuns: [run("new", "running"), run("b", "running")] }),
    [event("run.completed")],
    { run: { id: "b" }, activeRuns: [{ id: "b" }] },
  ],
  [
    "a failure is shown over the run that goes on",
    chat({ run: run("b", "running"), activeRuns: [run("b", "running"), run("new", "running")] }),
    [event("run.failed", { payload: { error: "No" } })],
    { run: { id: "new", status: "failed", error: "No" }, activeRuns: [{ id: "b" }] },
  ],
  [
    "a question of an unknown run is shown, unless another one waits already",
    chat(),
    [event("run.waiting_input"), event("run.waiting_input", { runId: "later" })],
    { run: { id: "new", status: "waiting_input" }, activeRuns: [{ id: "new" }, { id: "later" }] },
  ],
  [
    "a run that stops stops its own helpers alone",
    chat({ messages: [helper("new", "running"), helper("b", "running")] }),
    [event("run.cancelled")],
    { messages: [helper("new", "failed", "stopped"), helper("b", "running")] },
  ],
  [
    "a computer that is handed over and back leaves the run in the queue",
    chat({ run: run("new", "running"), computer: { busyBotName: "Ada" } }),
    [event("computer.takeover.requested"), event("computer.takeover.released")],
    { run: { id: "new", status: "queued" }, computer: { busyBotName: null } },
  ],
  [
    "clearing leaves the chat and its place in the stream",
    chat({ messages: [message("one")], olderCursor: 3, run: failed }),
    [event("thread.cleared")],
    { threadId: "thread", cursor: 6, messages: [], olderCursor: null, run: null },
  ],
])("%s", (_, before, events, after) => {
  expect(events.reduce(applyMobileThreadEvent<ThreadSnapshot>, before)).toMatchObject(after);
});

test.each([event("heartbeat"), event("thread.artifact"), event("run.waiting_input", { seq: 5 })])(
  "nothing is drawn again for $type when it changes nothing",
  (same) => {
    const waits = run("new", "waiting_input");
    const before = chat({
      run: waits,
      activeRuns: [waits],
      members: [],
      messages: [message("one")],
    });
    expect(applyMobileThreadEvent(before, same)).toBe(before);
  },
);

test("a stream that begins before the chat was read brings only what the chat lacks", () => {
  const works = run("new", "running");
  const stored = message("one", { seq: 4, runId: "old", blocks: [{ kind: "text", text: "Now" }] });
  const read = chat({ cursor: 9, messages: [stored], run: works, activeRuns: [works] });
  const streamed = [
    event("run.started", { runId: "old", seq: 2 }),
    event("thread.progress", { runId: "old", seq: 3, payload: { delta: "Ended" } }),
    event("thread.message.updated", { seq: 5, payload: { messageId: "one" } }),
    event("thread.progress", { seq: 6, payload: { delta: "Hel" } }),
    event("thread.progress", { seq: 10, payload: { delta: "lo" } }),
  ].reduce(applyStreamedThreadEvent<ThreadSnapshot>, read);
  expect(streamed).toMatchObject({
    cursor: 10,
    run: works,
    activeRuns: [works],
    messages: [stored, { id: "progress:new", blocks: [{ text: "Hello" }] }],
  });
});
