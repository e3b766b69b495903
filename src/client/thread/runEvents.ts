/** What an event does to the runs of a chat, and to what its members are shown to be doing. */
import type { ProductEvent } from "@/contract/thread/messagesAndEvents";
import type { Run, ThreadSnapshot } from "@/contract/thread/snapshots";
import { runFailureError } from "@/shared/live/liveMessages";
import { isActive, isBackgroundRunTrigger, isRunWaitingOnUser } from "@/shared/runs/runStatus";
import { endLiveMessage } from "./messageEvents";

type Members = ThreadSnapshot["members"];

/** Gives the same snapshot when it holds each of the changes already. */
function changed(snapshot: ThreadSnapshot, changes: Partial<ThreadSnapshot>): ThreadSnapshot {
  const entries = Object.entries(changes) as [keyof ThreadSnapshot, unknown][];
  return entries.every(([name, value]) => snapshot[name] === value)
    ? snapshot
    : { ...snapshot, ...changes };
}

const cursorAfter = (snapshot: ThreadSnapshot, { seq }: ProductEvent) => seq ?? snapshot.cursor;

function withMemberStatus(
  members: Members,
  botId: string | undefined,
  status: string,
  needsChange = (current: string | undefined) => current !== status,
): Members {
  if (!botId || !members?.some((member) => member.botId === botId && needsChange(member.status))) {
    return members;
  }
  return members.map((member) => (member.botId === botId ? { ...member, status } : member));
}

const runsOf = ({ activeRuns, run }: ThreadSnapshot): Run[] => activeRuns ?? (run ? [run] : []);

export function startRun(snapshot: ThreadSnapshot, event: ProductEvent): ThreadSnapshot {
  const { runId, botId, payload } = event;
  const cursor = cursorAfter(snapshot, event);
  const trigger = payload?.trigger;
  if (typeof trigger === "string" && isBackgroundRunTrigger(trigger)) {
    return changed(snapshot, { cursor });
  }
  const members = withMemberStatus(snapshot.members, botId, "running");
  if (!runId) return changed(snapshot, { cursor, members });

  const runs = runsOf(snapshot);
  const known = runs.find(({ id }) => id === runId) ?? (snapshot.run?.id === runId && snapshot.run);
  const started = {
    ...known,
    id: runId,
    status: "running",
    ...(botId && { botId }),
    error: null,
  } as Run;
  const others = runs.filter(({ id, status }) => id !== runId && isActive(status));
  // In a group the failure of one bot stays readable while another one works.
  const keepsFailure =
    snapshot.groupId !== undefined &&
    snapshot.run?.status === "failed" &&
    snapshot.run.id !== runId;
  return {
    ...snapshot,
    cursor,
    members,
    activeRuns: [...others, started],
    run: keepsFailure ? snapshot.run : started,
  };
}

export function waitForUser(snapshot: ThreadSnapshot, event: ProductEvent): ThreadSnapshot {
  const { runId, botId, payload } = event;
  const asks = event.type === "run.waiting_input";
  const status = asks ? "waiting_input" : "waiting_takeover";
  const userId = asks && typeof payload?.userId === "string" ? payload.userId : undefined;
  const waiting = (run: Run): Run => {
    const same = run.status === status && (userId === undefined || run.userId === userId);
    if (run.id !== runId || same) return run;
    return { ...run, status, ...(userId !== undefined && { userId }) };
  };

  const { computer } = snapshot;
  const base = changed(snapshot, {
    cursor: cursorAfter(snapshot, event),
    messages: endLiveMessage(snapshot.messages, event),
    members: withMemberStatus(snapshot.members, botId, status),
    ...(!asks && computer?.busyBotName && { computer: { ...computer, busyBotName: null } }),
  });
  const known = snapshot.run?.id === runId || snapshot.activeRuns?.some(({ id }) => id === runId);
  if (!runId || known) {
    return changed(base, {
      run: snapshot.run && waiting(snapshot.run),
      activeRuns: mapSame(snapshot.activeRuns, waiting),
    });
  }
  const unseen = { id: runId, status, ...(botId && { botId }), ...(userId && { userId }) } as Run;
  const alreadyWaits = isRunWaitingOnUser(snapshot.run?.status);
  return {
    ...base,
    activeRuns: [...runsOf(snapshot), unseen],
    run: alreadyWaits ? snapshot.run : unseen,
  };
}

function mapSame<T>(items: T[] | undefined, change: (item: T) => T): T[] | undefined {
  const next = items?.map(change);
  return next?.some((item, at) => item !== items?.[at]) ? next : items;
}

export function releaseTakeover(snapshot: ThreadSnapshot, event: ProductEvent): ThreadSnapshot {
  const cursor = cursorAfter(snapshot, event);
  const requeued = (run: Run): Run =>
    run.id === event.runId && run.status === "waiting_takeover"
      ? { ...run, status: "queued" }
      : run;
  const run = snapshot.run && requeued(snapshot.run);
  const activeRuns = mapSame(snapshot.activeRuns, requeued);
  if (run === snapshot.run && activeRuns === snapshot.activeRuns) {
    return changed(snapshot, { cursor });
  }
  const waits = (status: string | undefined) => status === "waiting_takeover";
  const members = withMemberStatus(snapshot.members, event.botId, "queued", waits);
  return { ...snapshot, cursor, run, activeRuns, members };
}

export function endRun(snapshot: ThreadSnapshot, event: ProductEvent): ThreadSnapshot {
  const { runId, botId } = event;
  const activeRuns = snapshot.activeRuns?.filter(({ id }) => id !== runId);
  const next = activeRuns?.find((run) => run.botId === botId)?.status ?? "idle";
  const ended = [snapshot.run, ...(snapshot.activeRuns ?? [])].find(
    (run) => run && run.id === runId,
  );
  const error = runFailureError(event);
  let { run } = snapshot;
  if (ended && error !== null) run = { ...ended, status: "failed", error };
  else if (run && run.id === runId) run = activeRuns?.[0] ?? null;
  return {
    ...snapshot,
    cursor: cursorAfter(snapshot, event),
    messages: endLiveMessage(snapshot.messages, event),
    members: withMemberStatus(snapshot.members, botId, next),
    activeRuns,
    run,
  };
}
