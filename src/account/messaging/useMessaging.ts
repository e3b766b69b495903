/** The chat apps through which the user reaches bots, and every change of them. */
import { useEffect, useState } from "react";
import { openWebPage } from "@/client/openWebPage";
import { rpc } from "@/client/rpc/rpc";
import { useAction } from "@/client/useAction";
import { useLoaded } from "@/client/useLoaded";
import { useReturnToApp } from "@/client/useReturnToApp";
import { identityBots, isLinked, type PendingLink } from "./pendingLink";

export type Messaging = Awaited<ReturnType<typeof readMessaging>>;

async function readMessaging() {
  const [bots, status, installed, channels, connections, { current }] = await Promise.all([
    rpc("bots/list"),
    rpc("messaging/status"),
    rpc("messaging/installations/list"),
    rpc("messaging/channels/list"),
    rpc("messaging/connections/list"),
    rpc("spaces/list"),
  ]);
  const rooms = current.externalConversations;
  return { bots, status, installed, channels, connections, rooms };
}

export function useMessaging() {
  const loaded = useLoaded(readMessaging);
  const { data, reload } = loaded;
  const { busy, error: actionError, setError, run } = useAction();
  const [link, setLink] = usePendingLink(data);
  // The code is sent from another app, and a workspace is connected in the browser.
  useReturnToApp(() => void reload());

  /** A code on the screen ends with whatever is done next. */
  const act = (change: () => Promise<unknown>, next?: Messaging) =>
    run(async () => {
      setLink(undefined);
      await loaded.change(change, next);
    });
  const startLink = (botId: string, provider: string) =>
    act(async () => {
      const knownIdentityBots = identityBots(data?.status.identities ?? []);
      const { code, expiresAt } = await rpc("messaging/link/start", { botId });
      setLink({ code, expiresAt, botId, provider, knownIdentityBots });
    });
  const install = () =>
    act(async () => openWebPage((await rpc("messaging/installations/start", {})).url));
  const retry = async () => {
    setError(undefined);
    await reload();
  };
  return {
    ...loaded,
    reload: retry,
    busy,
    actionError,
    link,
    act,
    startLink,
    install,
    dropLink: () => setLink(undefined),
  };
}

/** Shows a code until it has worked or is too old. */
function usePendingLink(data: Messaging | undefined) {
  const [link, setLink] = useState<PendingLink>();
  const identities = data?.status.identities;
  useEffect(() => {
    if (!link) return;
    // A date that can't be read has passed.
    const left = Date.parse(link.expiresAt) - Date.now() || 0;
    const isOver = left <= 0 || (identities && isLinked(link, identities));
    const timer = setTimeout(() => setLink(undefined), isOver ? 0 : left);
    return () => clearTimeout(timer);
  }, [link, identities]);
  return [link, setLink] as const;
}
