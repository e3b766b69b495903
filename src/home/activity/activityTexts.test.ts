import type { RunActivityRow } from "@/contract/thread/runLists";
import { activateUiLocale } from "@/i18n/activeLocale";
import { activityPreview, activityStatusLabel } from "./activityTexts";

beforeAll(() => activateUiLocale("en"));

const from = (kind: "update" | "request", fromBotName: string, text: string) =>
  ({ trigger: "bot_message", agentMessage: { kind, fromBotName, text } }) as const;

test.each<[string, Partial<RunActivityRow>, string]>([
  ["a new bot", { trigger: "created" }, "Getting started"],
  ["a user's request", { trigger: "user" }, "the prompt"],
  ["an old run of another bot", { trigger: "bot_message" }, "the prompt"],
  ["an update", from("update", "Nora", "Done"), "Update from Nora: Done"],
  ["an update without words", from("update", "Nora", ""), "Update from Nora"],
  ["a nameless request", from("request", " ", "When?"), "Another agent asked: When?"],
  [
    "a message of an unknown kind",
    { trigger: "bot_message", agentMessage: { kind: "unknown" } },
    "Message from another agent",
  ],
  [
    "a message of a kind that is new to the app",
    { trigger: "bot_message", agentMessage: { kind: "vote" } as never },
    "Message from another agent",
  ],
])("%s says what it is about", (_, run, expected) => {
  const whole = { promptSnippet: "the prompt", agentMessage: null, ...run } as RunActivityRow;
  expect(activityPreview(whole)).toBe(expected);
});

test("a status that is new to the app shows as it came", () => {
  expect(activityStatusLabel("waiting_input")).toBe("Needs input");
  expect(activityStatusLabel("on_holiday")).toBe("on_holiday");
  expect(activityStatusLabel("constructor")).toBe("constructor");
});
