/** Everything that the screen of a bot's computer knows and can do. */
import { useFocusEffect } from "expo-router";
import { useCallback, useRef, useState } from "react";
import { rpc } from "@/client/rpc/rpc";
import { useOneAtATime } from "@/client/screen/useOneAtATime";
import { currentApiBase } from "@/client/server/apiBase";
import { t } from "@/i18n/translate";
import { hasControl, previewPlaceholder } from "./computerLabels";
import { embeddableScreenUrl, nextLoadedScreenUrl } from "./screen/screenUrl";
import { type ReleaseReason, useComputerControl } from "./useComputerControl";
import { useComputerKeys } from "./useComputerKeys";
import { useComputerStatus } from "./useComputerStatus";
import { useScreenRecovery } from "./useScreenRecovery";

export type BotComputer = ReturnType<typeof useBotComputer>;

export function useBotComputer(botId: string, name: string) {
  const now = useComputerStatus(botId);
  const { status, refresh, isRunning } = now;
  const control = useComputerControl(now);
  const [isWindowOpen, setIsWindowOpen] = useState(false);
  // A notification may lead away from here. The system then takes the window away without a word.
  useFocusEffect(useCallback(() => () => setIsWindowOpen(false), []));
  const url = embeddableScreenUrl(now.screenUrl, currentApiBase());
  const screen = useScreenRecovery(now, url, isWindowOpen);
  const windowUrl = useWindowUrl(url, screen.version, isWindowOpen && isRunning && !screen.error);
  const isMine = hasControl(status, botId);
  const keys = useComputerKeys([isWindowOpen, isMine, screen.version, windowUrl].join(":"));

  const open = async (takeControl: boolean) => {
    const takes = takeControl && !isMine;
    const how = { takeControl: takes, showProgress: takes || !isRunning, force: !isRunning };
    // What went wrong is on the screen by then.
    if (!(await control.bootComputer(how).catch(() => false)) || !refresh.isActive()) return;
    screen.setError(undefined);
    setIsWindowOpen(true);
  };
  const releasing = useOneAtATime();
  const release = (reason?: ReleaseReason) =>
    releasing.run(async () => {
      if (!botId || !refresh.isActive()) return;
      const action = refresh.beginAction();
      try {
        await rpc("computer/release", { botId, reason });
        if (!action.isActive()) return;
        setIsWindowOpen(false);
        await action.refresh().catch(() => {});
      } catch {
        if (action.isActive()) screen.setError({ text: t("Could not continue"), canRetry: false });
      } finally {
        action.finish();
      }
    });
  return {
    now,
    control,
    screen,
    keys,
    url,
    windowUrl,
    isMine,
    isWindowOpen,
    open,
    release,
    isReleasing: releasing.busy,
    closeWindow: () => setIsWindowOpen(false),
    /** Stands where the screen can't be seen. */
    placeholder:
      screen.error?.text ??
      previewPlaceholder(status?.state, control.isBooting, name, status?.mode),
  };
}

/** The address that the window keeps open, until its web view is made anew. */
function useWindowUrl(url: string | null, version: number, shouldLoad: boolean): string | null {
  const loaded = useRef<{ version: number; url: string | null }>({ version, url: null });
  const before = loaded.current.version === version ? loaded.current.url : null;
  loaded.current = { version, url: nextLoadedScreenUrl(before, url, shouldLoad) };
  return loaded.current.url;
}
