/*
 * Follows a demonstration from recorded input to the prompt that runs it. Raw events become steps,
 * steps and a goal become a playbook, and the playbook becomes a run prompt; other cases decide
 * when a user's prompt asks for the skill. The last tests cover the remote screen: which keys are
 * captured, how they are sent and where a pointer lands.
 */
import type { TeachRecordingEvent } from "@/contract/bots/taughtSkills";
import { buildPlaybookFromRecording, formatSkillRunPrompt, promptInvokesSkill } from "./playbook";
import { sanitizeTeachRecordingEvent } from "./recordedSteps";
import {
  computerInputForDomKey,
  mapTeachPointer,
  teachCaptureKey,
  teachRecordingTtlMs,
} from "./remoteInput";

type Input = Omit<TeachRecordingEvent, "at">;
const key = (name: string): Input => ({ kind: "key", key: name });
const secret: Input = { kind: "key", key: "x", sensitive: true };
const pointer = (type: string, x: number, y: number): Input => ({ kind: "pointer", type, x, y });

// The slip from (100, 100) to (105, 104) is about 6.4 pixels, below the 8 that make a drag, so it
// is a click where the press began. The drag ends exactly 8 away and counts; its movement through
// (0, 0) leaves no trace because the last point decides.
test.each<[string, Input[], string[]]>([
  ["typing", [key("h"), key('"'), key("Enter")], ['Type "h\\"".', "Press key: Enter."]],
  [
    "a secret between two letters",
    [key("a"), secret, secret, key("b")],
    ['Type "a".', 'Type "[redacted input]".', 'Type "b".'],
  ],
  ["a word that tells of a secret", [..."my Password"].map(key), ['Type "[redacted input]".']],
  [
    "a press that slips",
    [pointer("down", 100, 100), pointer("up", 105, 104)],
    ["Click left button at (100, 100)."],
  ],
  [
    "a drag",
    [pointer("down", 100, 100), pointer("move", 0, 0), pointer("up", 100, 108)],
    ["Drag left button from (100, 100) to (100, 108)."],
  ],
  [
    "loose movements",
    [pointer("move", 1, 2), pointer("up", 1, 2), pointer("double-click", 1, 2)],
    [
      "Move pointer to (1, 2).",
      "Release left button at (1, 2).",
      "double-click left button at (1, 2).",
    ],
  ],
  [
    "scrolling",
    [
      { kind: "scroll" },
      { kind: "scroll", text: "1", type: "up" },
      { kind: "scroll", text: "x", x: 1, y: 2 },
    ],
    ["Scroll down 3 times.", "Scroll up.", "Scroll down at (1, 2)."],
  ],
  [
    "pasting",
    [
      { kind: "clipboard", text: "api-key 1" },
      { kind: "clipboard", text: "" },
      { kind: "clipboard", text: "Hi" },
    ],
    ["Paste or type: [redacted input].", "Paste or type: Hi."],
  ],
  ["nothing", [], ["Repeat the demonstrated workflow using the same navigation pattern."]],
])("a recording of %s becomes steps", (_, events, steps) => {
  // The steps depend on the order of the events, not on their times, so an empty `at` will do.
  const recording = events.map((event) => ({ at: "", ...event }));
  expect(buildPlaybookFromRecording("", recording).steps).toEqual(steps);
});

test("a taught skill is run by its playbook", () => {
  // The goal is trimmed and serves twice, as the occasion and as the single input. Without events
  // the steps fall back to one general sentence.
  const playbook = buildPlaybookFromRecording(" Export ", [], [{ at: "", summary: "Done" }]);
  expect(formatSkillRunPrompt("Export", playbook, true).split("\n").slice(0, 7)).toEqual([
    "Run taught skill: Export",
    "This is a safe test run. Do not send, spend, delete, or publish anything.",
    "When to use: Export",
    "Inputs: Export",
    "Steps:",
    "1. Repeat the demonstrated workflow using the same navigation pattern.",
    "How to check: The final screen should match: Done.",
  ]);
});

// The refused prompts each fail for another reason: a letter directly behind the name, no action
// word, the heading of a run's own prompt, and a name below three characters.
test.each([
  ["please run the invoice export", "Invoice Export", true],
  ["please run the invoice exports", "Invoice Export", false],
  ["invoice export", "Invoice Export", false],
  ["Run taught skill: Invoice Export", "Invoice Export", false],
  ["use c++ (new)", "C++ (new)", true],
  ["run it", "it", false],
])("%s asks for %s: %s", (prompt, name, isAsked) => {
  expect(promptInvokesSkill(prompt, name)).toBe(isAsked);
});

test("what was entered as a secret is not kept", () => {
  const event = { at: "1", kind: "key" as const, key: "x", text: "y", sensitive: true };
  expect(sanitizeTeachRecordingEvent(event)).toEqual({ at: "1", kind: "key", sensitive: true });
});

test("keys are captured and sent under their names", () => {
  // Capture and sending differ: `F5` is not captured, yet it has a form in which it can be sent. A
  // letter held with Ctrl is not captured as typing.
  expect([
    teachCaptureKey("a"),
    teachCaptureKey("a", { ctrlKey: true }),
    teachCaptureKey("F5"),
  ]).toEqual(["a", undefined, undefined]);
  // A single character goes out as clipboard text, a named key as a key press, with `ArrowLeft`
  // shortened to `Left`.
  expect(["ArrowLeft", "x", "F5"].map(computerInputForDomKey)).toEqual([
    { kind: "key", key: "Left" },
    { kind: "clipboard", text: "x" },
    { kind: "key", key: "F5" },
  ]);
  // 5000 is accepted, while 999 and a text that is no number give the same ten minutes as a
  // missing value.
  const times = ["5000", "999", "x", undefined];
  expect(times.map((time) => teachRecordingTtlMs({ TEACH_RECORDING_TTL_MS: time }))).toEqual([
    5000, 600_000, 600_000, 600_000,
  ]);
});

test.each([
  ["the first pixel", 0, 40, { x: 0, y: 0 }],
  ["the last one", 640, 440, { x: 1279, y: 799 }],
  ["a bar", 320, 10, { x: 640, y: 0 }],
])("a pointer on %s reaches the screen", (_, x, y, place) => {
  // A 1280 by 800 screen fits this view at half size, 640 by 400, which leaves bars of 40 above
  // and below. So y = 40 is the top row, 440 is held to the last row, 799, and a point in the
  // upper bar moves to row 0.
  const view = { left: 0, top: 0, width: 640, height: 480 };
  expect(mapTeachPointer(x, y, view, { width: 1280, height: 800 })).toEqual(place);
});
