/** Who is at work in the open chat, and on what. */
import type { ThreadSnapshot } from "@/contract/thread/snapshots";
import { t } from "@/i18n/translate";
import type { RosterBot } from "@/messages/types";
import { liveMessageComposing } from "@/shared/live/liveBlocks";
import { isStreamingMessageId, liveActivityLine } from "@/shared/live/liveMessages";
import { isRunWaitingOnUser, isRunWorking } from "@/shared/runs/runStatus";
import type { WorkingBot } from "../list/ThreadWorkingFooter";

const isBusy = (status: string | undefined) =>
  status !== undefined && (isRunWorking(status) || isRunWaitingOnUser(status));

/** While one run waits for its user, another may be at work. */
export const chatStatus = ({ run, activeRuns = [] }: ThreadSnapshot) =>
  (activeRuns.find(({ status }) => isRunWorking(status)) ?? run)?.status;

/** Each bot once, with the status of its run. Who was taken out of the group first ends its work. */
export function groupBotsAtWork(
  snapshot: ThreadSnapshot | null,
  roster: readonly RosterBot[],
): WorkingBot[] {
  const runs = snapshot?.activeRuns ?? (snapshot?.run ? [snapshot.run] : []);
  const atWork = new Map<string, WorkingBot>();
  for (const { botId, status } of runs) {
    const bot =
      snapshot?.members?.find((member) => member.botId === botId) ??
      roster.find(({ id }) => id === botId);
    if (bot && isBusy(status) && !atWork.has(botId)) {
      atWork.set(botId, { id: botId, name: bot.name, color: bot.color, status });
    }
  }
  return [...atWork.values()];
}

interface Chat {
  snapshot: ThreadSnapshot | null;
  inGroup: boolean;
  currentBot: RosterBot | undefined;
  currentStatus: string | undefined;
  roster: { mentionBots: readonly RosterBot[] };
}

export function workingState(chat: Chat) {
  const { snapshot, inGroup, currentBot, currentStatus, roster } = chat;
  const label = activityLabel(snapshot);
  if (inGroup) {
    const busy = groupBotsAtWork(snapshot, roster.mentionBots);
    const bots = busy.filter(({ status }) => isRunWorking(status));
    return { working: busy.length > 0, bots, label };
  }
  const isComposing = snapshot?.messages.some(
    ({ id, blocks }) => isStreamingMessageId(id) && liveMessageComposing(blocks),
  );
  const status = currentStatus ?? "";
  const bots: WorkingBot[] =
    currentBot && isRunWorking(status) && !isComposing
      ? [{ id: currentBot.id, name: currentBot.name, color: currentBot.color, status }]
      : [];
  return { working: isBusy(currentStatus), bots, label };
}

const activityLabel = (snapshot: ThreadSnapshot | null) => {
  const line = liveActivityLine(snapshot?.messages ?? []);
  return (line && localizeActivityLine(line)) || t("Working…");
};

/** What the service says of a bot's work, in English. The first pattern that fits counts. */
const ACTIVITIES: readonly (readonly [pattern: RegExp, say: (x: string, y: string) => string])[] = [
  [/^Running on your computer: (.*)$/s, (x) => t("Running on your computer: {x}", { x })],
  [/^Running: (.*)$/s, (x) => t("Running: {x}", { x })],
  [/^Running a script$/, () => t("Running a script")],
  [/^Running a command$/, () => t("Running a command")],
  [/^Running a script on your computer$/, () => t("Running a script on your computer")],
  [/^Running a command on your computer$/, () => t("Running a command on your computer")],
  [/^Reading (.+) from (.+)$/s, (x, y) => t("Reading {x} from {y}", { x, y })],
  [/^Reading skill: (.*)$/s, (x) => t("Reading skill: {x}", { x })],
  [/^Reading page: (.*)$/s, (x) => t("Reading page: {x}", { x })],
  [/^Reading the page$/, () => t("Reading the page")],
  [/^Reading (.*)$/s, (x) => t("Reading {x}", { x })],
  [/^Writing (.*)$/s, (x) => t("Writing {x}", { x })],
  [/^Listing (.*)$/s, (x) => t("Listing {x}", { x })],
  [/^Attaching (.*)$/s, (x) => t("Attaching {x}", { x })],
  [/^Opening page: (.*)$/s, (x) => t("Opening page: {x}", { x })],
  [/^Opening (.*)$/s, (x) => t("Opening {x}", { x })],
  [/^Searching the web: (.*)$/s, (x) => t("Searching the web: {x}", { x })],
  [/^Rendering a chart$/, () => t("Rendering a chart")],
  [/^Looking at the screen$/, () => t("Looking at the screen")],
  [/^Using the page$/, () => t("Using the page")],
  [/^Operating the computer$/, () => t("Operating the computer")],
  [/^Saving a note to memory$/, () => t("Saving a note to memory")],
  [/^Delegating to helper: (.*)$/s, (x) => t("Delegating to helper: {x}", { x })],
  [/^Using (.*)$/s, (x) => t("Using {x}", { x })],
];

export function localizeActivityLine(line: string): string | null {
  for (const [pattern, say] of ACTIVITIES) {
    const found = pattern.exec(line);
    if (found) return say(found[1] ?? "", found[2] ?? "");
  }
  return null;
}
