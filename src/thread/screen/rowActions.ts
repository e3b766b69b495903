/** What the rows of a chat open, and where they lead. */
import { router } from "expo-router";
import type { ThreadRowActions } from "@/messages/types";
import { botColorValue } from "@/ui/bots/BotDot";
import type { OpenChat } from "./useOpenChat";

type Openings = Pick<
  ThreadRowActions,
  "openBot" | "openComputer" | "previewImage" | "openPeerChat"
>;

export const rowOpenings = (chat: OpenChat): Openings => ({
  openBot: (botId, name) => router.push({ pathname: "/thread", params: { botId, name } }),
  openComputer: (botId, name) => router.push({ pathname: "/computer", params: { botId, name } }),
  previewImage(file) {
    const { groupId, botId = "" } = chat;
    const of = groupId ? { groupId } : { botId };
    router.push({ pathname: "/image", params: { ...file, ...of } });
  },
  openPeerChat({ peerBotId, peerBotName }) {
    const { botId, inGroup, displayName: botName, roster } = chat;
    if (!botId || inGroup) return;
    // A bot may wear a picture, and an address has no room for it.
    const colorOf = (id: string) =>
      botColorValue(roster.mentionBots.find((bot) => bot.id === id)?.color);
    const peer = { peerBotId, peerBotName, peerBotColor: colorOf(peerBotId) };
    const params = { botId, botName, botColor: colorOf(botId), ...peer };
    router.push({ pathname: "/peer-chat", params });
  },
});
