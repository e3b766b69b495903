/** What a run is about, how it stands, and how long ago it last changed. */
import type { RunActivityRow } from "@/contract/thread/runLists";
import { t } from "@/i18n/translate";

const STATUS_LABELS: Readonly<Record<string, string>> = {
  queued: "Queued",
  leased: "Starting",
  running: "Running",
  waiting_input: "Needs input",
  waiting_takeover: "Needs takeover",
  completed: "Done",
  failed: "Failed",
  cancelled: "Cancelled",
};

export function activityStatusLabel(status: string): string {
  const label = Object.hasOwn(STATUS_LABELS, status) ? STATUS_LABELS[status] : undefined;
  return label ? t(label) : status;
}

type Subject = Pick<RunActivityRow, "trigger" | "promptSnippet" | "agentMessage">;

export function activityPreview({ trigger, promptSnippet, agentMessage }: Subject): string {
  if (trigger === "created") return t("Getting started");
  if (trigger !== "bot_message" || !agentMessage) return promptSnippet;
  if (agentMessage.kind !== "update" && agentMessage.kind !== "request") {
    return t("Message from another agent");
  }
  const { text } = agentMessage;
  const name = agentMessage.fromBotName.trim() || t("Another agent");
  if (agentMessage.kind === "update") {
    return text
      ? t("Update from {name}: {text}", { name, text })
      : t("Update from {name}", { name });
  }
  return text ? t("{name} asked: {text}", { name, text }) : t("{name} asked", { name });
}
