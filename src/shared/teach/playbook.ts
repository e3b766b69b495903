/** Makes a skill of what a user showed on a bot's screen, and knows when a prompt asks for it. */
import type {
  SkillPlaybook,
  TeachRecording,
  TeachRecordingEvent,
} from "@/contract/bots/taughtSkills";
import { recordedSteps } from "./recordedSteps";

/**
 * Matches lower case alone, so it has to be tested against a prompt in lower case.
 */
const ACTION = /\b(?:run|use|do|repeat|perform|execute)\b/;
const SKILL_NAME_MIN_LENGTH = 3;
/**
 * Written by `formatSkillRunPrompt` and recognised by `promptInvokesSkill`; both must use the same
 * text.
 */
const RUN_HEADING = "Run taught skill:";

export function buildPlaybookFromRecording(
  goalText: string,
  events: readonly TeachRecordingEvent[],
  snapshots: TeachRecording["snapshots"] = [],
): SkillPlaybook {
  const goal = goalText.trim();
  const steps = recordedSteps(events);
  // The last snapshot stands for the finished state. If there is none, or its summary is empty,
  // the check falls back to a general sentence.
  const lastScreen = snapshots.at(-1)?.summary;
  return {
    whenToUse: goal || "When the user asks to repeat the demonstrated task.",
    inputs: goal ? [goal] : [],
    steps:
      steps.length > 0
        ? steps
        : ["Repeat the demonstrated workflow using the same navigation pattern."],
    howToCheck: lastScreen
      ? `The final screen should match: ${lastScreen}.`
      : "Confirm the outcome matches the user's goal before reporting success.",
    whatToReturn: "A short summary of what was completed and where outputs were saved.",
    approvalBoundaries:
      "Do not send messages, spend money, publish content, or delete data without explicit user approval.",
    failureHandling:
      "If a step fails or the expected screen is not visible, stop and ask the user before retrying.",
  };
}

export function formatSkillRunPrompt(
  name: string,
  playbook: SkillPlaybook,
  isSafeTest = false,
): string {
  const { inputs, steps } = playbook;
  // The test notice and the inputs take up no line when they don't apply. Steps are numbered from
  // 1.
  return [
    `${RUN_HEADING} ${name}`,
    ...(isSafeTest
      ? ["This is a safe test run. Do not send, spend, delete, or publish anything."]
      : []),
    `When to use: ${playbook.whenToUse}`,
    ...(inputs.length > 0 ? [`Inputs: ${inputs.join("; ")}`] : []),
    "Steps:",
    ...steps.map((step, at) => `${at + 1}. ${step}`),
    `How to check: ${playbook.howToCheck}`,
    `Return: ${playbook.whatToReturn}`,
    `Approval boundaries: ${playbook.approvalBoundaries}`,
    `Failure handling: ${playbook.failureHandling}`,
  ].join("\n");
}

/** A run's own prompt doesn't count, or the skill would start itself again. */
export function promptInvokesSkill(promptText: string, skillName: string): boolean {
  const prompt = promptText.toLowerCase();
  const name = skillName.trim().toLowerCase();
  if (name.length < SKILL_NAME_MIN_LENGTH || prompt.startsWith(RUN_HEADING.toLowerCase())) {
    return false;
  }
  // Under the `u` flag just syntax characters and the slash may be escaped here; adding a hyphen,
  // for example, would make the pattern invalid.
  const literal = name.replace(/[\\^$.*+?()[\]{}|/]/g, "\\$&");
  // Looks for neighbouring letters and digits of any script instead of using `\b`, which would
  // fail behind a name such as `c++ (new)` that ends in a bracket.
  const wholeName = new RegExp(`(?<![\\p{L}\\p{N}])${literal}(?![\\p{L}\\p{N}])`, "u");
  // The action word may stand anywhere in the prompt, even within the skill's name.
  return ACTION.test(prompt) && wholeName.test(prompt);
}
