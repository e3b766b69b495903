/** What the rows of a chat open, and where they lead. */
import { router } from "expo-router";
import type { ThreadRowActions } from "@/messages/types";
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
    const colorOf = (id: string) => roster.mentionBots.find((bot) => bot.id === id)?.color ?? "";
    const peer = { peerBotId, peerBotName, peerBotColor: colorOf(peerBotId) };
    const params = { botId, botName, botColor: colorOf(botId), ...peer };
    router.push({ pathname: "/peer-chat", params });
  },
});
