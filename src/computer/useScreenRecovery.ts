/** Brings a computer's screen back when its line drops, and says so when that doesn't help. */
import { useEffect, useRef, useState } from "react";
import { t } from "@/i18n/translate";
import { http } from "@/platform/http";
import {
  createScreenReconnect,
  SCREEN_RECONNECT_DELAY_MS,
  type ScreenPageState,
  screenProbeUrl,
  waitForScreenPage,
} from "@/shared/computer/screenReconnect";
import { abortableDelay } from "@/shared/request/abort";
import { screenPageStatus } from "./screen/screenPage";
import { isProxiedScreenPage, screenStreamKey } from "./screen/screenUrl";
import type { ComputerNow } from "./useComputerStatus";

interface ScreenError {
  text: string;
  canRetry: boolean;
}

export function useScreenRecovery(
  { refresh, isWatched }: ComputerNow,
  url: string | null,
  isWindowOpen: boolean,
) {
  const [error, setError] = useState<ScreenError>();
  /** Names the web views: with another number they are made anew. */
  const [version, setVersion] = useState(0);
  const [reconnect] = useState(createScreenReconnect);
  const pending = useRef<AbortController>(undefined);
  const target = useRef(url);
  target.current = url;

  const reload = async () => {
    await refresh.refresh().catch(() => {});
    setError(undefined);
    setVersion((before) => before + 1);
  };
  const comeBack = async () => {
    pending.current?.abort();
    pending.current = new AbortController();
    const { signal } = pending.current;
    const page = target.current;
    const probe = async (ends: AbortSignal) =>
      page && isProxiedScreenPage(page)
        ? screenPageStatus(screenProbeUrl(page), http.fetch, ends)
        : 200;
    await abortableDelay(SCREEN_RECONNECT_DELAY_MS, signal);
    if ((await waitForScreenPage(probe, { signal })) !== "cancelled") await reload();
  };
  const stream = url === null ? null : screenStreamKey(url);
  // Each of these makes it pointless to wait any longer.
  useEffect(() => () => pending.current?.abort(), [stream, isWindowOpen, isWatched]);
  // A new address deserves a new try.
  useEffect(() => setError(undefined), [url]);

  const onScreenState = (state: ScreenPageState) => {
    const decision = reconnect.report(state);
    if (decision === "reconnect") return void comeBack();
    const text =
      state === "failed"
        ? t("Could not connect to the computer screen")
        : t("The screen connection closed.");
    setError(decision === "error" ? { text, canRetry: true } : undefined);
  };
  const onError = () => {
    refresh.invalidateScreen();
    const text = t("Could not load the desktop. This device cannot reach the screen URL.");
    setError({ text, canRetry: true });
  };
  useReloadOnReturn(isWindowOpen, isWatched, reload);
  const events = {
    onScreenState,
    onError,
    onLoadStart: reconnect.loaded,
    onRendererLost: () => void reload(),
  };
  return { error, setError, version, reload, events };
}

/** While the app was away the line was cut, and the open window shows a picture of the past. */
function useReloadOnReturn(isWindowOpen: boolean, isWatched: boolean, reload: () => unknown) {
  const wasAway = useRef(false);
  const latest = useRef({ isWindowOpen, reload });
  latest.current = { isWindowOpen, reload };
  useEffect(() => {
    if (isWatched && wasAway.current && latest.current.isWindowOpen) latest.current.reload();
    wasAway.current = !isWatched;
  }, [isWatched]);
}
