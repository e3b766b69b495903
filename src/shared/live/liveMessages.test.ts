import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import { projectMessages } from "../service/eventProjection";
import { projectBotMentions, updateCloudAgentMessages } from "./agentCards";
import {
  liveActivityLine,
  runFailureError,
  settleRunSubagents,
  withLiveStreamingProgress,
  withoutLiveMessage,
} from "./liveMessages";

type Blocks = ThreadMessage["blocks"];
const message = (id: string, blocks: Blocks = [], more: Partial<ThreadMessage> = {}) =>
  ({ id, role: "bot", blocks, ...more }) as ThreadMessage;

const helper = (status: "running" | "failed") =>
  ({ kind: "subagent", agentId: "a1", name: "Scout", task: "Look", status }) as const;

let seq = 0;
const event = (type: string, payload: object = {}, runId: string | undefined = "r1") => {
  seq += 1;
  const at = "2026-01-01T10:00:00Z";
  return {
    id: `e${seq}`,
    threadId: "t",
    botId: "b",
    seq,
    type,
    runId,
    createdAt: at,
    payload,
  } as never;
};

test("a run's live message is taken out, and with it those that name no run", () => {
  const [own, other] = ["r1", "r2"].map((runId) => message(`progress:${runId}`, [], { runId }));
  const list = [own, message("progress:e9"), message("d1"), other] as ThreadMessage[];
  expect(withoutLiveMessage(list, "progress:r1")).toEqual([message("d1"), other]);
});

test("the helpers of a run end with it, and a list without any stays the same", () => {
  const list = [message("m", [helper("running")], { runId: "r1" })];
  expect(settleRunSubagents(list, "r2")).toBe(list);
  expect(settleRunSubagents(list, undefined)).toBe(list);
  expect(settleRunSubagents(list, "r1")[0]?.blocks).toEqual([
    { ...helper("failed"), result: "stopped" },
  ]);
});

test("the error of a failed run is cut to a readable length, backups included", () => {
  const failed = (error: string) => runFailureError(event("run.failed", { error }));
  expect(failed("x".repeat(301))).toBe(`${"x".repeat(300)}…`);
  expect(failed("   ")).toBeNull();
  expect(runFailureError(event("run.completed", { error: "x" }))).toBeNull();
  const backup = { provider: "p", modelId: "m", reason: "y".repeat(400), status: "failed" };
  const record = { modelFallbackVersion: 1, primaryError: "x", backups: [backup] };
  const cut = JSON.parse(failed(JSON.stringify(record)) ?? "");
  expect(cut.backups[0].reason).toHaveLength(301);
});

test("with streaming off only steps and status lines of a run show", () => {
  const status = { kind: "progress" as const, text: "Reading", activity: true as const };
  const snapshot = {
    messages: [
      message("progress:r1", [{ kind: "text", text: "Hi" }, status]),
      message("progress:r2", [{ kind: "progress", text: "Hel" }]),
      message("m1", [{ kind: "text", text: "Stored" }]),
    ],
  };
  expect(withLiveStreamingProgress(snapshot, true)).toBe(snapshot);
  const shown = withLiveStreamingProgress(snapshot, false);
  expect(shown?.messages).toEqual([message("progress:r1", [status]), snapshot.messages[2]]);
  expect(liveActivityLine(shown?.messages ?? [])).toBe("Reading");
});

describe("stored events become messages", () => {
  const progress = event("thread.progress", { delta: "Hel" });
  const scout = { agentId: "a1", name: "Scout", task: "Look", status: "running" };
  const ids = (events: never[], runs?: { id: string; status: string }[]) =>
    projectMessages(events, runs).map(({ id }) => id);

  test.each<[string, never[], string[]]>([
    ["a run that ended leaves no live text", [progress, event("run.completed")], []],
    [
      "a stored message takes the place of the live one",
      [progress, event("thread.message.created", { messageId: "m1" })],
      ["m1"],
    ],
    [
      "a message that shows a helper ends its card, until the chat is cleared",
      [
        event("thread.subagent", scout),
        event("thread.message.created", { messageId: "m1", blocks: [helper("failed")] }),
        event("thread.subagent", scout),
      ],
      ["m1"],
    ],
    ["a cleared chat is empty", [progress, event("thread.cleared")], []],
  ])("%s", (_, events, expected) => {
    expect(ids(events)).toEqual(expected);
  });

  test("helpers rest unless their run is running", () => {
    const events = [event("thread.subagent", scout)];
    const status = (runs?: { id: string; status: string }[]) =>
      projectMessages(events, runs)[0]?.blocks[0];
    expect(status()).toMatchObject({ status: "running" });
    expect(status([{ id: "r1", status: "waiting_input" }])).toMatchObject({ result: "stopped" });
    expect(status([{ id: "r1", status: "running" }])).toMatchObject({ status: "running" });
  });
});

test("a new bot is named in the next thing that its maker says", () => {
  const created = { kind: "child_bot", botId: "c", name: "Kid", status: "created" } as const;
  const said = (id: string, blocks: Blocks) => message(id, blocks, { botId: "b" });
  const list = [
    said("n1", [created]),
    said("steps", [{ kind: "steps", steps: [] }]),
    said("text", [{ kind: "text", text: "Meet Kid" }]),
    said("n2", [created]),
    message("user", [], { role: "user" }),
    said("late", [{ kind: "text", text: "Hm" }]),
  ];
  const { visibleMessages, mentions, foldedInto } = projectBotMentions(list);
  expect(visibleMessages.map(({ id }) => id)).toEqual(["steps", "text", "n2", "user", "late"]);
  expect([...mentions]).toEqual([["text", [created]]]);
  expect(foldedInto.get("n1")).toBe("text");
});

test("a cloud agent's card is renewed where it stands, with safe links only", () => {
  const card = {
    kind: "cloud_agent",
    agentId: "c1",
    title: "Fix",
    status: "running",
    url: "",
  } as const;
  const list = [message("m1", [card]), message("m2")];
  expect(updateCloudAgentMessages(list, { agentId: "other" })).toBe(list);
  const urls = { url: "https://user:key@host.example", prUrl: "https://host.example/1" };
  const [first, second] = updateCloudAgentMessages(list, {
    agentId: "c1",
    status: "done",
    ...urls,
  });
  expect(first?.blocks[0]).toMatchObject({ status: "running", url: "", prUrl: urls.prUrl });
  expect(second).toBe(list[1]);
});
