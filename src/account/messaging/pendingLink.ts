/** A code that the user sends from another chat app, to be known there. */
import type { MessagingLinkedIdentity } from "@/contract/account/messaging";

export interface PendingLink {
  code: string;
  /** By the clock of this device. */
  endsAt: number;
  botId: string;
  provider: string;
  /** The bot of each identity that was linked when the code was asked for. */
  knownIdentityBots: ReadonlyMap<string, string>;
}

export const identityBots = (identities: readonly MessagingLinkedIdentity[]) =>
  new Map(identities.map(({ id, botId }) => [id, botId]));

/** An identity is new, or known and now linked to this bot. */
export const isLinked = (link: PendingLink, identities: readonly MessagingLinkedIdentity[]) =>
  identities.some(
    ({ id, provider, botId }) =>
      provider === link.provider &&
      botId === link.botId &&
      link.knownIdentityBots.get(id) !== botId,
  );
