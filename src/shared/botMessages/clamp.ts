/** The text of a message between bots. Both ends cut it alike, or they could not match replies. */
import { truncatePlainText } from "../text/textCut";

const BOT_MESSAGE_MAX_LENGTH = 8000;

export function clampBotMessage(text: string): string {
  const message = text.trim();
  if (message.length <= BOT_MESSAGE_MAX_LENGTH) return message;
  return `${truncatePlainText(message, BOT_MESSAGE_MAX_LENGTH - 1).trimEnd()}…`;
}
