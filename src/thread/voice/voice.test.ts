import type { VoiceStatus } from "@/contract/models/voice";
import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import { loadCallerName, resolveVoiceCallPlan } from "./callPlan";
import { textsToRead } from "./readAloud";

test.each([
  ["the device does all of it", true, true, {}, { kind: "device", transcribe: false }],
  ["the provider hears", true, false, { transcribe: true }, { kind: "provider", transcribe: true }],
  ["the device speaks, and nobody hears", true, false, {}, { kind: "dictation" }],
  ["the device only hears", false, true, {}, { kind: "provider", transcribe: false }],
  ["nobody hears", false, false, {}, { kind: "dictation" }],
  ["nobody speaks", false, true, { ready: false }, { kind: "settings" }],
])("%s", async (_, prefersDevice, dictation, status, plan) => {
  const means = {
    prefersDeviceVoice: async () => prefersDevice,
    dictationAvailable: async () => dictation,
    loadVoiceStatus: async () => ({ ready: true, transcribe: false, ...status }) as VoiceStatus,
  };
  expect(await resolveVoiceCallPlan(means)).toEqual(plan);
});

test("a call greets by the first name, and waits for nobody who doesn't tell it", async () => {
  jest.useFakeTimers();
  expect(await loadCallerName(async () => ({ name: " Ana Silva " }))).toBe("Ana");
  expect(await loadCallerName(() => Promise.reject(new Error("offline")))).toBeUndefined();
  const late = loadCallerName(() => new Promise(() => {}));
  await jest.advanceTimersByTimeAsync(500);
  expect(await late).toBeUndefined();
  jest.useRealTimers();
});

test("reading aloud goes on from the chosen message, and leaves out what has no words", () => {
  const message = (id: string, text: string, more = {}) =>
    ({ id, role: "bot", blocks: [{ kind: "text", text }], ...more }) as ThreadMessage;
  const chosen = message("2", "Second.");
  const visibleMessages = [
    message("1", "First."),
    chosen,
    message("3", "Mine.", { role: "user" }),
    message("4", "[image: view.png]"),
    message("5", "🎉"),
    message("6", "Sixth.\n[file: a.txt (3 bytes)]", { botId: "bob" }),
  ];
  const bots = [{ id: "ada", name: "Ada", color: "#10B981" }] as never;
  const members = [{ botId: "bob", name: "Bob", color: "#EF4444" }] as never;
  const chat = { visibleMessages, botId: "ada", members, displayName: "Ada", bots };
  expect(textsToRead(chosen, chat)).toEqual([
    { text: "Second.", botId: "ada", messageId: "2", speaker: { name: "Ada", color: "#00C972" } },
    { text: "Sixth.", botId: "bob", messageId: "6", speaker: { name: "Bob", color: "#FF3E51" } },
  ]);
});
