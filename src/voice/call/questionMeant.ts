/** Which question of a call the user's words are for. */
import { audibleText } from "@/client/thread/messageText";
import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import type { ThreadSnapshot } from "@/contract/thread/snapshots";
import { saidAnswer } from "@/shared/thread/answersInWords";
import { answerableAskMessageIds, isOpenAsk, wantsLeave } from "@/shared/thread/asks";

/** The message that sounds, or has sounded last. */
export interface Heard {
  messageId: string;
  text: string;
  /** Nobody has cut it off, or was speaking already. */
  isWhole: boolean;
}

export interface QuestionMeant {
  messageId: string;
  /** It asks for no leave, so its answer may arrive after the call. */
  outlastsCall?: true;
  /** The question, to be read once more after a yes that came too early or after something else. */
  again?: string;
}

/** The question that was heard last, or else the newest of those that were told on the call. */
export function questionMeantBy(
  text: string,
  heard: Heard | undefined,
  chat: ThreadSnapshot,
  told: readonly ThreadMessage[],
): QuestionMeant | undefined {
  const open = answerableAskMessageIds(chat);
  const last = chat.messages.find(({ id }) => id === heard?.messageId);
  const asked = last && open.has(last.id) ? last : told.findLast(({ id }) => open.has(id));
  const ask = asked?.blocks.find(isOpenAsk);
  if (!asked || !ask) return undefined;
  const isLast = asked === last;
  // A yes or a no is for what the bot has asked since.
  if (wantsLeave(ask) && last && !isLast && /[?？]/.test(audibleText(last))) return undefined;
  const isAnswered = (isWhole: boolean) => saidAnswer(ask, text, isWhole) !== undefined;
  const again = audibleText(asked);
  // A bot may have changed what it asks.
  const isHeard = isLast && heard?.isWhole === true && heard.text === again;
  if (isAnswered(isHeard)) {
    return { messageId: asked.id, ...(!wantsLeave(ask) && { outlastsCall: true }) };
  }
  return isAnswered(true) ? { messageId: asked.id, again } : undefined;
}
