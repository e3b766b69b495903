/** The chat apps through which the user reaches bots, and every change of them. */
import { useEffect, useState } from "react";
import { rpcQuery } from "@/client/cache/queryCache";
import { openWebPage } from "@/client/openWebPage";
import { rpc } from "@/client/rpc/rpc";
import { useAction } from "@/client/screen/useAction";
import { together, useLoaded } from "@/client/screen/useLoaded";
import { useReturnToApp } from "@/client/screen/useReturnToApp";
import type { MessagingLinkedIdentity } from "@/contract/account/messaging";
import { identityBots, isLinked, type PendingLink } from "./pendingLink";

export type Messaging = NonNullable<ReturnType<typeof useMessagingRecords>["data"]>;

function useMessagingRecords() {
  const records = {
    bots: useLoaded(rpcQuery("bots/list")),
    status: useLoaded(rpcQuery("messaging/status")),
    installed: useLoaded(rpcQuery("messaging/installations/list")),
    channels: useLoaded(rpcQuery("messaging/channels/list")),
    connections: useLoaded(rpcQuery("messaging/connections/list")),
    spaces: useLoaded(rpcQuery("spaces/list")),
  };
  return { ...records, ...together(records) };
}

export function useMessaging() {
  const { data, error, reload, ...records } = useMessagingRecords();
  const { busy, error: actionError, run } = useAction();
  const [link, setLink] = usePendingLink(data?.status.identities);
  // The code is sent from another app, and a workspace is connected in the browser.
  useReturnToApp(() => void reload());

  /** A code on the screen ends with whatever is done next. */
  const act = (change: () => Promise<unknown>) =>
    run(async () => {
      setLink(undefined);
      await change();
    });
  const startLink = (botId: string, provider: string) =>
    act(async () => {
      const knownIdentityBots = identityBots(data?.status.identities ?? []);
      const { code } = await rpc("messaging/link/start", { botId });
      setLink({ code, endsAt: Date.now() + LINK_LASTS_MS, botId, provider, knownIdentityBots });
    });
  const { status, installed, channels, connections } = records;
  const install = () =>
    act(async () => openWebPage((await rpc("messaging/installations/start", {})).url));
  return {
    data,
    error,
    reload,
    actionError,
    busy,
    link,
    startLink,
    dropLink: () => setLink(undefined),
    unlink(identityId: string) {
      const unlink = () => rpc("messaging/identities/unlink", { identityId });
      const withoutIt = (held: Messaging["status"]) => ({
        ...held,
        identities: without(held.identities, identityId),
      });
      void act(() => status.save(withoutIt, unlink));
    },
    install,
    uninstall(id: string) {
      const remove = () => rpc("messaging/installations/remove", { id });
      const withoutIt = (held: Messaging["installed"]) => ({
        ...held,
        installations: without(held.installations, id),
      });
      void act(() => installed.save(withoutIt, remove));
    },
    answerInvitation(membershipId: string, accept: boolean) {
      const respond = () => rpc("messaging/channels/respond", { membershipId, accept });
      void act(() => channels.save((held) => answered(held, membershipId, accept), respond));
    },
    leave(membershipId: string) {
      const leave = () => rpc("messaging/channels/leave", { membershipId });
      void act(() => channels.save((held) => without(held, membershipId), leave));
    },
    answerPeer(connectionId: string, accept: boolean) {
      const respond = () => rpc("messaging/connections/respond", { connectionId, accept });
      void act(() => connections.save((held) => answered(held, connectionId, accept), respond));
    },
    revoke(connectionId: string) {
      const revoke = () => rpc("messaging/connections/revoke", { connectionId });
      void act(() => connections.save((held) => without(held, connectionId), revoke));
    },
  };
}

const without = <T extends { id: string }>(rows: T[], id: string) =>
  rows.filter((row) => row.id !== id);

/** What becomes of a request once it is answered. */
const answered = <T extends { id: string }>(rows: T[], id: string, accept: boolean) =>
  accept
    ? rows.map((row) => (row.id === id ? { ...row, status: "approved" as const } : row))
    : without(rows, id);

/** As the text beside the code says. Counted here, since the device's clock may be wrong. */
const LINK_LASTS_MS = 600_000;

/** Shows a code until it has worked or is too old. */
function usePendingLink(identities: MessagingLinkedIdentity[] | undefined) {
  const [link, setLink] = useState<PendingLink>();
  useEffect(() => {
    if (!link) return;
    const isOver = identities && isLinked(link, identities);
    const timer = setTimeout(() => setLink(undefined), isOver ? 0 : link.endsAt - Date.now());
    return () => clearTimeout(timer);
  }, [link, identities]);
  return [link, setLink] as const;
}
