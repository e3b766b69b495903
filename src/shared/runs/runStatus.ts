/** What a run's status means, and which changes of status are legal. */
import type { RunStatus } from "@/contract/base/records";

export const WORKING_RUN_STATUSES = ["queued", "leased", "running"] as const;
export const WAITING_ON_USER_RUN_STATUSES = ["waiting_input", "waiting_takeover"] as const;
export const ACTIVE_RUN_STATUSES = [
  ...WORKING_RUN_STATUSES,
  ...WAITING_ON_USER_RUN_STATUSES,
] as const;
export const QUEUE_HOLDING_RUN_STATUSES = [...WORKING_RUN_STATUSES, "waiting_takeover"] as const;

const TRANSITIONS: Record<RunStatus, readonly RunStatus[]> = {
  queued: ["leased", "cancelled"],
  leased: ["running", "queued", "cancelled"],
  running: ["waiting_input", "waiting_takeover", "completed", "failed", "cancelled", "leased"],
  waiting_input: ["queued", "leased", "cancelled"],
  waiting_takeover: ["queued", "leased", "cancelled"],
  completed: [],
  failed: ["queued"],
  cancelled: [],
};

/** Callers pass any text, also a bot's "idle", which belongs to no set. */
const test = (members: readonly string[]) => (status: string | undefined) =>
  status !== undefined && members.includes(status);

export const isActive = test(ACTIVE_RUN_STATUSES);
export const isRunWorking = test(WORKING_RUN_STATUSES);
export const isRunWaitingOnUser = test(WAITING_ON_USER_RUN_STATUSES);
export const isTerminal = test(["completed", "failed", "cancelled"]);

export function canTransition(from: string, to: string): boolean {
  const legal = Object.hasOwn(TRANSITIONS, from) ? TRANSITIONS[from as RunStatus] : [];
  return test(legal)(to);
}

export function assertTransition(from: string, to: string): void {
  if (!canTransition(from, to)) throw new Error(`Illegal run transition ${from} -> ${to}`);
}

/** Runs that a thread does not show as its own. */
export const BACKGROUND_RUN_TRIGGERS = ["tickets"] as const;
export const isBackgroundRunTrigger = test(BACKGROUND_RUN_TRIGGERS);

const isUnprompted = test(["routine", "webhook", "created", "tickets", "bot_message"]);
const startsAfresh = test(["created", "routine"]);

export const isConversationalRun = (trigger?: string) => !isUnprompted(trigger);
export const runReadsThreadHistory = (trigger?: string) => !startsAfresh(trigger);

/** Whether a new message may start while this run waits for the user at the screen. */
export function messageBypassesTakeoverWait(
  run: { status: string; trigger?: string },
  onlyUnprompted = true,
): boolean {
  return run.status === "waiting_takeover" && (!onlyUnprompted || isUnprompted(run.trigger));
}

export const nextFence = (fence: number) => fence + 1;

export const STEERING_CONTINUATION_PROMPT = "Respond to the user's steering context.";
