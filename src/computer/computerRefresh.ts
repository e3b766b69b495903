/**
 * Keeps a computer's status and the address of its screen fresh while somebody looks. What the user
 * does comes first: an answer that an action has overtaken shows nothing, not even its failure.
 */
import type { ComputerStatus } from "@/contract/bots/computer";
import { isRetryableError } from "@/shared/request/retry";
import { SCREEN_URL_RENEW_MS, screenRenewReadAt } from "./screen/screenUrl";

const POLL_MS = 2_000;

interface Dependencies {
  readStatus(): Promise<ComputerStatus>;
  readScreen(attempts: number): Promise<string | null>;
  onStatus(status: ComputerStatus): void;
  onScreen(url: string | null): void;
  /** A refresh has ended; after the first one the computer's state is known. */
  onReady(): void;
  /** The very first refresh failed. */
  onInitialError(error: unknown): void;
}

interface RefreshOptions {
  /** For a computer that an action has just changed. Its address is then read beside the status. */
  screenAttempts?: number;
  /** Reads the screen's address only when it may be another one by now. */
  poll?: boolean;
}

/** A change of any of these may change the screen, too. */
const screenKey = (status: ComputerStatus) =>
  [
    status.state,
    status.mode,
    status.kind,
    status.controlHolder,
    status.controlBotId,
    status.screenAvailable,
    status.screenWidth,
    status.screenHeight,
    status.homeRevision,
  ].join("|");

export type ComputerRefresh = ReturnType<typeof createComputerRefresh>;
export type ComputerAction = ReturnType<ComputerRefresh["beginAction"]>;

export function createComputerRefresh(dependencies: Dependencies) {
  const { readStatus, readScreen, onStatus, onScreen, onReady, onInitialError } = dependencies;
  let started = false;
  let paused = false;
  /** Only the newest refresh shows what it reads. */
  let generation = 0;
  let refreshing: number | undefined;
  /** Actions begun before the last `dispose` touch nothing any more. */
  let lifetime = 0;
  let actions = 0;
  let timer: ReturnType<typeof setTimeout> | undefined;
  /** The status for which the screen's address was read last, and from when that address counts. */
  let read: { key: string; at: number } | undefined;

  const overtake = () => {
    generation += 1;
    clearTimeout(timer);
  };
  const schedule = () => {
    clearTimeout(timer);
    if (!started || paused || actions > 0 || refreshing === generation) return;
    timer = setTimeout(() => void refresh({ poll: true }).catch(() => {}), POLL_MS);
  };

  const isFresh = (key: string) => read?.key === key && Date.now() - read.at < SCREEN_URL_RENEW_MS;
  const showScreen = (key: string, url: string | null) => {
    const now = Date.now();
    const at = screenRenewReadAt(url, now);
    // One that comes from the future, or is over already, tells of a wrong clock.
    read = { key, at: at <= now && now - at < SCREEN_URL_RENEW_MS ? at : now };
    onScreen(url);
  };
  /** Where it fails, the next poll tries again, and until then the old address stays. */
  const tryScreen = (attempts = 1) => readScreen(attempts).catch(() => undefined);

  const refresh = async ({
    screenAttempts,
    poll,
  }: RefreshOptions = {}): Promise<ComputerStatus | undefined> => {
    if (!started) return undefined;
    overtake();
    const own = generation;
    const isCurrent = () => started && own === generation;
    refreshing = own;
    let failure: unknown;
    try {
      const reading = screenAttempts ? tryScreen(screenAttempts) : undefined;
      const status = await readStatus();
      if (!isCurrent()) return undefined;
      onStatus(status);
      const key = screenKey(status);
      const url = poll && isFresh(key) ? undefined : await (reading ?? tryScreen());
      if (!isCurrent()) return undefined;
      if (url !== undefined) showScreen(key, url);
      onReady();
      return status;
    } catch (error) {
      if (!isCurrent()) return undefined;
      failure = error;
      throw error;
    } finally {
      if (refreshing === own) refreshing = undefined;
      if (isCurrent() && (failure === undefined || isRetryableError(failure))) schedule();
    }
  };

  return {
    refresh,
    isActive: () => started,
    start() {
      started = true;
      paused = false;
      const first = refresh();
      const own = generation;
      first.catch((error) => {
        if (!started || own !== generation) return;
        onInitialError(error);
        onReady();
      });
    },
    dispose() {
      started = false;
      paused = false;
      lifetime += 1;
      actions = 0;
      read = undefined;
      overtake();
    },
    pause() {
      paused = true;
      overtake();
    },
    resume() {
      if (!started || !paused) return;
      paused = false;
      if (actions === 0) void refresh().catch(() => {});
    },
    /** The next refresh reads the screen's address again. */
    invalidateScreen() {
      read = undefined;
    },
    /** Something that the user does. Nothing is polled until it is finished. */
    beginAction() {
      const own = lifetime;
      const began = started;
      let isFinished = false;
      if (started) {
        actions += 1;
        overtake();
      }
      const isActive = () => began && started && own === lifetime;
      return {
        isActive,
        refresh: async (options?: RefreshOptions) =>
          isActive() && !isFinished ? refresh(options) : undefined,
        finish() {
          if (isFinished) return;
          isFinished = true;
          if (!isActive()) return;
          actions -= 1;
          if (actions === 0) schedule();
        },
      };
    },
  };
}
