/**
 * What the user does with a bot's computer: start it, take it over, give it back, exchange it. Each
 * is an action of its own, and whatever comes after the screen has closed shows nothing.
 */
import { useEffect, useRef, useState } from "react";
import { bootWaitingForBusy } from "@/client/errors/computerBusy";
import { computerBootErrorDetail, errorText } from "@/client/errors/errorText";
import { rpc } from "@/client/rpc/rpc";
import type { ProcedureInput } from "@/contract/procedures/types";
import { t } from "@/i18n/translate";
import { isAbandonedRequest } from "@/shared/failures/failureKinds";
import { hasControl } from "./computerLabels";
import type { ComputerAction } from "./computerRefresh";
import { COMPUTER_LIFECYCLE_TIMEOUT_MS, SCREEN_URL_OPEN_ATTEMPTS } from "./screen/screenUrl";
import type { ComputerNow } from "./useComputerStatus";

export type ReleaseReason = ProcedureInput<"computer/release">["reason"];

const slow = { timeoutMs: COMPUTER_LIFECYCLE_TIMEOUT_MS };

interface Boot {
  takeControl?: boolean;
  showProgress?: boolean;
  /** Also when it seems to run already. */
  force?: boolean;
  /** Nobody has pressed anything: it tries once, and fails without a word. */
  isOwnIdea?: boolean;
}

export type ComputerControl = ReturnType<typeof useComputerControl>;

export function useComputerControl(now: ComputerNow) {
  const { botId, status, refresh } = now;
  const [message, setMessage] = useState<string>();
  /** Counts, because actions of one kind may overlap. */
  const [boots, setBoots] = useState(0);
  const [takeovers, setTakeovers] = useState(0);
  const [switches, setSwitches] = useState(0);
  const [bootFailed, setBootFailed] = useState(false);
  const isSeenToRun = useRef(false);
  // Any later word that it runs settles an earlier failure.
  useEffect(() => {
    if (status?.state === "running") setBootFailed(false);
  }, [status]);

  /** True when the computer is ready. A failure is told here, and raised. */
  const bootComputer = async (how: Boot): Promise<boolean> => {
    const { takeControl, showProgress, force, isOwnIdea = false } = how;
    if (!botId || !refresh.isActive()) return false;
    isSeenToRun.current = true;
    const action = refresh.beginAction();
    const isNeeded = force || status?.state !== "running" || now.screenUrl === null;
    const isShown = showProgress && isNeeded;
    if (isShown) {
      setBoots((count) => count + 1);
      setMessage(undefined);
    }
    if (takeControl) setTakeovers((count) => count + 1);
    setBootFailed(false);
    try {
      if (isNeeded && !(await start(botId, action, isOwnIdea ? 1 : undefined))) return false;
      if (takeControl && action.isActive()) await rpc("computer/takeover", { botId });
      await action.refresh({ screenAttempts: SCREEN_URL_OPEN_ATTEMPTS });
      if (!action.isActive()) return false;
      setMessage(undefined);
      return true;
    } catch (failure) {
      if (isOwnIdea || !action.isActive()) return false;
      const cause = failure instanceof BootFailure ? failure.cause : undefined;
      setBootFailed(cause !== undefined);
      setMessage(cause ? computerBootErrorDetail(cause) : openingFailure(failure));
      throw failure;
    } finally {
      if (isShown && action.isActive()) setBoots((count) => count - 1);
      if (takeControl && action.isActive()) setTakeovers((count) => count - 1);
      action.finish();
    }
  };

  // A computer may run without its screen. Starting it once for each visit brings both.
  useEffect(() => {
    if (!now.isReady || !now.isRunning || switches > 0 || isSeenToRun.current) return;
    void bootComputer({ force: true, isOwnIdea: true });
  });

  const setComputerMode = async (mode: "team" | "dedicated") => {
    if (!botId || !refresh.isActive() || mode === status?.mode) return;
    const action = refresh.beginAction();
    setSwitches((count) => count + 1);
    setMessage(undefined);
    try {
      if (hasControl(status, botId)) {
        const reason = status?.takeoverRequested ? "skipped" : undefined;
        await rpc("computer/release", { botId, reason });
      }
      if (!action.isActive()) return;
      await rpc("bots/setComputer", { botId, mode }, slow);
      if (!action.isActive()) return;
      now.forget();
      isSeenToRun.current = false;
      await action.refresh();
    } catch (failure) {
      if (action.isActive()) setMessage(errorText(failure, t("Could not switch computer")));
    } finally {
      if (action.isActive()) setSwitches((count) => count - 1);
      action.finish();
    }
  };
  return {
    bootComputer,
    setComputerMode,
    message: message ?? now.firstError,
    isBooting: boots > 0 || status?.state === "booting",
    isTaking: takeovers > 0,
    isSwitching: switches > 0,
    bootFailed: bootFailed || status?.state === "error",
  };
}

/** The computer itself did not start; its cause says why. */
class BootFailure extends Error {}

/** False when nobody waits for it any more: the status will tell how it went. */
async function start(botId: string, action: ComputerAction, attempts?: number): Promise<boolean> {
  const isCancelled = () => !action.isActive();
  try {
    await bootWaitingForBusy(() => rpc("computer/boot", { botId }, slow), {
      attempts,
      isCancelled,
    });
    return action.isActive();
  } catch (cause) {
    if (isAbandonedRequest(cause)) return false;
    throw new BootFailure("The computer did not start", { cause });
  }
}

const openingFailure = (failure: unknown) =>
  isAbandonedRequest(failure)
    ? t("Request timed out")
    : errorText(failure, t("Could not open computer"));
