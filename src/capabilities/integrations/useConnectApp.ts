/** Connects an app in the browser. One at a time: the next one ends the wait for the one before. */
import { useFocusEffect } from "expo-router";
import { useCallback, useRef, useState } from "react";
import { errorText } from "@/client/errors/errorText";
import { openWebPage } from "@/client/openWebPage";
import { loadLastBotId } from "@/client/preferences/lastBot";
import { rpc } from "@/client/rpc/rpc";
import type { Connection, ConnectionCatalogItem } from "@/contract/integrations/connections";
import { t } from "@/i18n/translate";
import { dialogs } from "@/platform/dialogs";
import { type AppName, catalogItemKey } from "@/shared/apps/appCatalog";
import { connectCatalogItem } from "@/shared/apps/connectFlow";

interface Screen {
  connections: readonly Connection[];
  onConnected?: (account: Connection) => void;
  reload: () => Promise<unknown>;
}

export function useConnectApp({ connections, onConnected, reload }: Screen) {
  const attempt = useRef<AbortController>(undefined);
  const [connecting, setConnecting] = useState<string>();
  const [error, setError] = useState<string>();
  const clearError = () => setError(undefined);
  useFocusEffect(
    useCallback(
      () => () => {
        attempt.current?.abort();
        setConnecting(undefined);
      },
      [],
    ),
  );

  const wait = async (app: ConnectionCatalogItem, signal: AbortSignal) => {
    const outcome = await connectCatalogItem(app, connections, {
      begin: (input) => rpc("connections/begin", input),
      complete: (input) => rpc("connections/complete", input),
      openUrl: openWebPage,
      signal,
    });
    if (outcome.status === "aborted") return;
    if (outcome.status === "pending") {
      dialogs.alert(
        t("Connection pending"),
        t("Finish connecting in the browser, then refresh this page."),
      );
    } else {
      if (outcome.row) onConnected?.(outcome.row);
      void notifyAppConnected(app);
    }
    await reload();
  };
  const connect = async (app: ConnectionCatalogItem) => {
    attempt.current?.abort();
    const own = new AbortController();
    attempt.current = own;
    setConnecting(catalogItemKey(app));
    clearError();
    try {
      await wait(app, own.signal);
    } catch (failure) {
      if (own.signal.aborted) return;
      // The service may have connected it all the same. Another press must not do so twice.
      await reload();
      if (!own.signal.aborted) setError(errorText(failure, t("Could not connect")));
    } finally {
      if (attempt.current === own) setConnecting(undefined);
    }
  };
  return { connecting, connect, error, clearError };
}

/** The bot that the user last wrote to may have waited for the app. */
async function notifyAppConnected({ connectorId, slug }: AppName) {
  const botId = await loadLastBotId();
  if (!botId) return;
  await rpc("onboarding/appConnected", { botId, provider: slug, connectorId }).catch(() => {});
}
