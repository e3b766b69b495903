/**
 * Updates and recoveries of bots' computers, followed wherever the user is. The server lists them;
 * what is started or dismissed here shows at once.
 */
import type { ComputerUpdate } from "@/contract/bots/computer";
import { COMPUTER_UPDATE_STAGES } from "@/contract/bots/computerValues";
import { isRetryableError, retryDelayMs } from "../request/retry";
import { createListeners } from "../state/store";

type Action = ComputerUpdate["action"];

/** A recovery has nothing to save. */
export const computerUpdateStages = (action: Action) =>
  COMPUTER_UPDATE_STAGES.filter((stage) => action === "update" || stage !== "saving");

export const computerUpdateNeedsAttention = ({ status }: Pick<ComputerUpdate, "status">) =>
  status === "failed" || status === "interrupted";

const BUSY_POLL_MS = 1_500;
const IDLE_POLL_MS = 15_000;

interface Snapshot {
  updates: readonly ComputerUpdate[];
  /** The update whose stages are shown in full. */
  openId: string | null;
}
const NOTHING: Snapshot = { updates: [], openId: null };

interface Requests {
  list(): Promise<ComputerUpdate[]>;
  start(botId: string, action: Action): Promise<ComputerUpdate>;
  dismiss(id: string): Promise<unknown>;
}

export function createComputerUpdates(requests: Requests) {
  const listeners = createListeners();
  let shown = NOTHING;
  const show = (next: Snapshot) => {
    shown = next;
    listeners.tell();
  };
  let watch = 0;
  /** Counts what was changed here: an answer that such a change has overtaken is out of date. */
  let changes = 0;
  let timer: ReturnType<typeof setTimeout> | undefined;

  const pollIn = (ms: number, own: number) => {
    clearTimeout(timer);
    timer = setTimeout(() => void poll(own), ms);
  };
  const poll = async (own: number) => {
    const before = changes;
    let failure: unknown;
    try {
      const updates = await requests.list();
      if (own === watch && before === changes) take(updates);
    } catch (error) {
      failure = error;
    }
    if (own !== watch || (failure !== undefined && !isRetryableError(failure))) return;
    const isRunning = !shown.updates.every(computerUpdateNeedsAttention);
    const usual = isRunning ? BUSY_POLL_MS : IDLE_POLL_MS;
    pollIn(retryDelayMs(failure, usual), own);
  };
  const take = (updates: readonly ComputerUpdate[]) => {
    if (JSON.stringify(updates) === JSON.stringify(shown.updates)) return;
    const isListed = updates.some(({ id }) => id === shown.openId);
    show({ updates, openId: isListed ? shown.openId : null });
  };
  const without = (id: string) => shown.updates.filter((update) => update.id !== id);

  return {
    getSnapshot: () => shown,
    subscribe: listeners.add,
    /** Follows the server's list until the function that it gives is called. */
    watch(): () => void {
      watch += 1;
      void poll(watch);
      return () => {
        watch += 1;
        clearTimeout(timer);
        // Whoever listened has gone.
        shown = NOTHING;
      };
    },
    open: (openId: string | null) => show({ ...shown, openId }),
    async start(botId: string, action: Action = "update") {
      const own = watch;
      const started = await requests.start(botId, action);
      if (own !== watch) return;
      changes += 1;
      show({ updates: [started, ...without(started.id)], openId: started.id });
      pollIn(BUSY_POLL_MS, own);
    },
    async dismiss(id: string) {
      const own = watch;
      await requests.dismiss(id);
      if (own !== watch) return;
      changes += 1;
      const { openId } = shown;
      show({ updates: without(id), openId: openId === id ? null : openId });
    },
  };
}
