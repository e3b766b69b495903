import type { MessageBlock } from "@/contract/thread/messageBlocks";
import {
  endsSentence,
  type LiveUpdate,
  noteLastToolStep,
  reduceLiveMessageBlocks,
} from "./liveBlocks";

const delta = (text: string): LiveUpdate => ({ type: "progress", payload: { delta: text } });
const tool = (name: string): LiveUpdate => ({ type: "tool", name });
const text = (value: string): MessageBlock => ({ kind: "text", text: value });
const steps = (...entries: [label: string, count: number][]): MessageBlock => ({
  kind: "steps",
  steps: entries.map(([label, count]) => ({ label, count })),
});
const live = (value: string, ...pendingToolNames: string[]): MessageBlock => ({
  kind: "progress",
  text: value,
  ...(pendingToolNames.length > 0 && { pendingToolNames }),
});

test("a tool called in mid-sentence waits for its end", () => {
  const updates: [LiveUpdate, MessageBlock[]][] = [
    [delta("Let me check"), [live("Let me check")]],
    [tool("web_search"), [live("Let me check", "web_search")]],
    [delta(" the weather."), [text("Let me check the weather."), steps(["Search the web", 1])]],
    [tool("web_search"), [text("Let me check the weather."), steps(["Search the web", 2])]],
    [
      delta(" It is sunny."),
      [text("Let me check the weather."), steps(["Search the web", 2]), live(" It is sunny.")],
    ],
  ];
  let blocks: MessageBlock[] = [];
  for (const [update, expected] of updates) {
    blocks = reduceLiveMessageBlocks(blocks, update, "en-US");
    expect(blocks).toEqual(expected);
  }
});

const greeted = [text("Hello. "), steps(["Terminal", 1])];
const activity = { kind: "progress" as const, activity: true as const };

test.each<[string, MessageBlock[], LiveUpdate, MessageBlock[]]>([
  [
    "a whole text skips what is committed",
    greeted,
    { type: "progress", payload: { text: "Hello. How are you" } },
    [...greeted, live("How are you")],
  ],
  [
    "an update without text clears what was being written",
    [...greeted, live("How")],
    { type: "progress", payload: {} },
    greeted,
  ],
  [
    "a finished status line gives way to the tool that it announced",
    [{ ...activity, text: "Found it." }],
    tool("read_file"),
    [steps(["Read a file", 1])],
  ],
  [
    "an unfinished status line holds the tool back",
    [{ ...activity, text: "Reading notes.md" }],
    tool("read_file"),
    [{ ...activity, text: "Reading notes.md", pendingToolNames: ["read_file"] }],
  ],
  [
    "a reset drops the text and keeps the tools",
    [text("No."), live("Wait", "a_tool", "b_tool")],
    { type: "progress", payload: { reset: true } },
    [steps(["Use a tool", 2])],
  ],
])("%s", (_, before, update, after) => {
  expect(reduceLiveMessageBlocks(before, update, "en")).toEqual(after);
});

test.each([
  ["Done.", true],
  ["(ok!) ", true],
  ["He said “yes.”", true],
  ["  ", true],
  ["notes.md", false],
  ["Well…", false],
  [")", false],
])("%j ends a sentence: %s", (sentence, ends) => {
  expect(endsSentence(sentence)).toBe(ends);
});

test("a remark belongs to the last call alone", () => {
  const noted = noteLastToolStep([steps(["Terminal", 3])], "failed");
  const last = { label: "Terminal", count: 1, note: "failed" };
  expect(noted).toEqual([{ kind: "steps", steps: [{ label: "Terminal", count: 2 }, last] }]);
  expect(noteLastToolStep(noted, "again")).toEqual([
    {
      kind: "steps",
      steps: [
        { label: "Terminal", count: 2 },
        { ...last, note: "failed\n\nagain" },
      ],
    },
  ]);
});
