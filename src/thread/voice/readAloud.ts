/** What is read aloud when the user picks a message: that one, and all later ones of bots. */
import { audibleText } from "@/client/thread/messageText";
import type { GroupMember } from "@/contract/bots/groups";
import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import { speakerColorFor, speakerNameFor } from "@/messages/row/messagePreview";
import type { RosterBot } from "@/messages/types";
import { speakable } from "@/shared/voice/speakable";
import type { SpokenText } from "@/voice/speech/speak";

export interface ReadingChat {
  visibleMessages: readonly ThreadMessage[];
  botId: string | undefined;
  members: readonly GroupMember[] | undefined;
  displayName: string;
  bots: readonly RosterBot[];
}

export function textsToRead(chosen: ThreadMessage, chat: ReadingChat): SpokenText[] {
  const { visibleMessages, members, displayName, bots } = chat;
  const from = visibleMessages.findIndex(({ id }) => id === chosen.id);
  const messages = from < 0 ? [chosen] : visibleMessages.slice(from);
  return messages
    .filter(({ role }) => role === "bot")
    .map((message) => ({ message, text: audibleText(message) }))
    .filter(({ text }) => speakable(text) !== "")
    .map(({ message, text }) => {
      const botId = message.botId ?? chat.botId ?? members?.[0]?.botId ?? "";
      const name = speakerNameFor(bots, members, botId) ?? displayName;
      const color = speakerColorFor(bots, members, botId) ?? "";
      return { text, botId, messageId: message.id, speaker: { name, color } };
    });
}
