import { ORPCError } from "@orpc/server";
import { consentPage } from "../dev/consentPages";
import { linkSoon, messagingOf } from "../world/messaging";
import { newId } from "../world/records";
import { type Handlers, OK } from "./caller";

const CODE_LIFETIME_MS = 10 * 60_000;

function found<T extends { id: string }>(list: T[], id: string): T {
  const entry = list.find((each) => each.id === id);
  if (!entry) throw new ORPCError("NOT_FOUND");
  return entry;
}

export const messagingProcedures: Handlers = {
  "messaging/status": (_, { account }) => ({
    enabled: true,
    providers: ["whatsapp", "telegram", "slack"],
    addresses: { whatsapp: "+1 555 010 0000" },
    openSignup: false,
    identities: messagingOf(account).identities,
  }),
  "messaging/link/start": ({ botId }, { account, space }) => {
    const bot = found([...space.bots.values()], botId);
    linkSoon(account, bot);
    const expiresAt = new Date(Date.now() + CODE_LIFETIME_MS).toISOString();
    return { code: newId().slice(0, 6).toUpperCase(), expiresAt };
  },
  "messaging/identities/unlink": ({ identityId }, { account }) => {
    const messaging = messagingOf(account);
    messaging.identities = messaging.identities.filter(({ id }) => id !== identityId);
    return OK;
  },
  "messaging/installations/list": (_, { account }) => ({
    available: true,
    personalLinkAvailable: true,
    installations: messagingOf(account).installations,
  }),
  "messaging/installations/start": (_, { account, space, origin }) => ({
    url: consentPage(origin, {
      title: "Add Tuvi to the workspace Harbor?",
      button: "Add to workspace",
      onConfirm: () => {
        const [bot] = space.activeBots;
        const workspace = { provider: "slack", workspaceName: "Harbor", botId: bot?.id ?? "" };
        messagingOf(account).installations.push({ ...workspace, id: newId() });
      },
    }),
  }),
  "messaging/installations/remove": ({ id }, { account }) => {
    const messaging = messagingOf(account);
    messaging.installations = messaging.installations.filter((each) => each.id !== id);
    return OK;
  },
  "messaging/channels/list": (_, { account }) => messagingOf(account).channels,
  "messaging/channels/respond": ({ membershipId, accept }, { account }) =>
    Object.assign(found(messagingOf(account).channels, membershipId), {
      status: accept ? ("approved" as const) : ("declined" as const),
    }),
  "messaging/channels/leave": ({ membershipId }, { account }) => {
    found(messagingOf(account).channels, membershipId).status = "left";
    return OK;
  },
  "messaging/connections/list": (_, { account }) => messagingOf(account).connections,
  "messaging/connections/respond": ({ connectionId, accept }, { account }) =>
    Object.assign(found(messagingOf(account).connections, connectionId), {
      status: accept ? ("approved" as const) : ("declined" as const),
    }),
  "messaging/connections/revoke": ({ connectionId }, { account }) => {
    found(messagingOf(account).connections, connectionId).status = "revoked";
    return OK;
  },
  "externalConversations/updatePolicy": ({ externalConversationId, ...policy }, { space }) => {
    Object.assign(found(space.externalConversations, externalConversationId), policy);
    return policy;
  },
};
