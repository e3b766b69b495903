/** Decides when a bot that reads its replies aloud says the next one. */
import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import { isRunWorking } from "@/shared/runs/runStatus";
import { speechFromBlocks } from "@/shared/voice/speechFromBlocks";
import { isFromCall } from "@/shared/voice/voiceChats";

/** The reply that was spoken or passed over last, and whose it was. */
export interface SpokenMark {
  botId?: string;
  messageId?: string | null;
}

interface Situation {
  botId: string;
  /** Whether the bot reads aloud. */
  autoSpeak: boolean;
  /** Whether the user looks at the chat. */
  focused: boolean;
  /** Whether the messages are this bot's, and not a saved copy of them. */
  snapshotReady: boolean;
  runStatus: string | undefined;
  messages: readonly ThreadMessage[];
}

type AutoSpeakAction =
  | { action: "wait" }
  /** Remembers the reply without speaking it. */
  | { action: "seed"; messageId: string | null }
  | { action: "speak"; messageId: string; text: string };

export function nextAutoSpeakAction(last: SpokenMark, now: Situation): AutoSpeakAction {
  if (!now.snapshotReady) return { action: "wait" };
  const reply = now.messages.findLast(({ role }) => role === "bot");
  const seed = { action: "seed", messageId: reply?.id ?? null } as const;
  // What was there when the chat was opened, or the bot was still silent, is never spoken.
  if (last.botId !== now.botId || !now.autoSpeak) return seed;
  if (!now.focused || isRunWorking(now.runStatus)) return { action: "wait" };
  if (!reply || reply.id === last.messageId) return { action: "wait" };
  // The user has hung up, and heard as much of the answer as they wanted.
  if (isFromCall(reply, now.messages)) return seed;
  const text = speechFromBlocks(reply.blocks).trim();
  return text ? { action: "speak", messageId: reply.id, text } : seed;
}
