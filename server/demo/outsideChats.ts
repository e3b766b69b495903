/** Chat apps that lead to the demo's bots: somebody asks to talk, and bots sit in rooms with others. */
import type { Account } from "../world/Account";
import { messagingOf } from "../world/messaging";
import { type Bot, newId, now } from "../world/records";
import type { Space } from "../world/Space";

export function seedOutsideChats(account: Account, space: Space, [nora, scout]: [Bot, Bot]) {
  const messaging = messagingOf(account);
  const own = { id: newId(), provider: "telegram", address: "@ana" };
  const work = { id: newId(), provider: "sendblue", address: "+1 555 010 7788" };
  messaging.identities.push(
    { ...own, botId: nora.id, botName: nora.name },
    { ...work, botId: scout.id, botName: scout.name },
  );
  const channel = (name: string | null, status: "invited" | "approved") => ({
    id: newId(),
    channelId: newId(),
    identityId: own.id,
    provider: own.provider,
    name,
    status,
    memberCount: 5,
  });
  messaging.channels.push(channel("Book club", "invited"), channel(null, "approved"));
  const peer = (peerBotName: string, peerOwnerLabel: string) => ({
    id: newId(),
    peerBotName,
    peerOwnerLabel,
    status: "pending" as const,
  });
  messaging.connections.push(
    { ...peer("Basil", "Grace"), incoming: true },
    { ...peer("Rosa", "Tomás"), incoming: false },
  );

  const room = (displayName: string, automatedSenders: { id: string; name: string }[]) => ({
    id: newId(),
    spaceId: space.id,
    botId: scout.id,
    threadId: newId(),
    provider: "slack",
    displayName,
    participantNames: ["Ana", "Grace"],
    automatedSenders,
    teamChatAmbientEnabled: null,
    teamChatRules: null,
    automatedSenderPolicies: {},
    preview: "",
    unread: false,
    updatedAt: now(),
  });
  space.externalConversations.push(
    room("Launch", [
      { id: "ci", name: "Build reports" },
      { id: "constructor", name: "Site monitor" },
    ]),
    room("Hiring", []),
  );
}
