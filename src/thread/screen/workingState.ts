/** Who is at work in the open chat, and on what. */
import type { GroupMember } from "@/contract/bots/groups";
import type { ThreadSnapshot } from "@/contract/thread/snapshots";
import { t } from "@/i18n/translate";
import type { RosterBot } from "@/messages/types";
import { liveMessageComposing } from "@/shared/live/liveBlocks";
import { isStreamingMessageId, liveActivityLine } from "@/shared/live/liveMessages";
import { isRunWaitingOnUser, isRunWorking } from "@/shared/runs/runStatus";
import type { WorkingBot } from "../list/ThreadWorkingFooter";

const isBusy = (status: string | undefined) =>
  status !== undefined && (isRunWorking(status) || isRunWaitingOnUser(status));

/** Each member once, with the status of its run. */
export function groupMembersAtWork(snapshot: ThreadSnapshot | null): GroupMember[] {
  const runs = snapshot?.activeRuns ?? (snapshot?.run ? [snapshot.run] : []);
  const atWork = new Map<string, GroupMember>();
  for (const { botId, status } of runs) {
    const member = snapshot?.members?.find((each) => each.botId === botId);
    if (member && isBusy(status) && !atWork.has(member.botId)) {
      atWork.set(member.botId, { ...member, status });
    }
  }
  return [...atWork.values()];
}

interface Chat {
  snapshot: ThreadSnapshot | null;
  inGroup: boolean;
  currentBot: RosterBot | undefined;
  currentStatus: string | undefined;
}

export function workingState({ snapshot, inGroup, currentBot, currentStatus }: Chat) {
  const label = activityLabel(snapshot);
  if (inGroup) {
    const members = groupMembersAtWork(snapshot);
    const bots: WorkingBot[] = members
      .filter(({ status = "" }) => isRunWorking(status))
      .map(({ botId, name, color, status = "" }) => ({ id: botId, name, color, status }));
    return { working: members.length > 0, bots, label };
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

/** What the service says of its work, in English. The first that fits counts. */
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
