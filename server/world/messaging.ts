/** Chat apps outside that lead to the account's bots. A link code that nobody sends works by itself. */
import type { ProcedureReply } from "@/contract/procedures/types";
import type { Account } from "./Account";
import { newId } from "./records";

type Identity = ProcedureReply<"messaging/status">["identities"][number];
type Installation = ProcedureReply<"messaging/installations/list">["installations"][number];
type Channel = ProcedureReply<"messaging/channels/list">[number];
type Connection = ProcedureReply<"messaging/connections/list">[number];

export interface Messaging {
  identities: Identity[];
  installations: Installation[];
  channels: Channel[];
  connections: Connection[];
}

const held = new WeakMap<Account, Messaging>();

export function messagingOf(account: Account): Messaging {
  const messaging = held.get(account) ?? {
    identities: [],
    installations: [],
    channels: [],
    connections: [],
  };
  held.set(account, messaging);
  return messaging;
}

const LINKED_AFTER_MS = 2000;

/** As if the user had sent the code from the first app that takes one. */
export function linkSoon(account: Account, bot: { id: string; name: string }) {
  const identity = { provider: "whatsapp", address: "+1 555 010 2030" };
  setTimeout(() => {
    const { identities } = messagingOf(account);
    identities.push({ ...identity, id: newId(), botId: bot.id, botName: bot.name });
  }, LINKED_AFTER_MS).unref();
}
