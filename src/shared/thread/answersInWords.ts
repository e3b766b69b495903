/**
 * What each answer of the user does.
 *
 * - Pressed: what the button says. Leave takes a press after all that is asked was in sight. Who taps on
 *   in one place answers one question.
 * - Written: the newest question that waits, but none if that one asks for leave or for a secret.
 * - Written as a reply to a question: that one, with any words. Leave takes the name of a button.
 * - Said on a call: the question that was heard. Leave takes a plain yes, and the question to its end:
 *   after a yes that comes too early it is read once more. What waits for a network ends with a press in
 *   the chat during the call, and leave also with the call.
 * - A secret is never answered in words.
 */
import { clearDecision } from "../voice/spokenDecision";
import {
  type AskBlock,
  answerableAskMessageIds,
  type Conversation,
  isOpenAsk,
  isSecretAskBlock,
  openAskMessageId,
  resolveAskChoice,
  wantsLeave,
} from "./asks";
import { mentionedBotIds, withoutMentions } from "./groupMentions";

const takesAnyWords = (ask: AskBlock) => !wantsLeave(ask) && ask.input !== "secret";

/** What is written as a reply to a question. Nothing, if that is no answer to it. */
export function writtenAnswer(ask: AskBlock, text: string): string | undefined {
  const named = resolveAskChoice(text, ask.actions)?.id;
  return named ?? (takesAnyWords(ask) ? text : undefined);
}

/** What is said on a call. A no counts at any time. */
export function saidAnswer(
  ask: AskBlock,
  text: string,
  isHeardToItsEnd: boolean,
): string | undefined {
  if (!wantsLeave(ask)) return writtenAnswer(ask, text);
  const decision = clearDecision(text, ask.text);
  if (decision === "no") return resolveAskChoice("deny", ask.actions)?.id;
  return decision && isHeardToItsEnd ? resolveAskChoice("allow", ask.actions)?.id : undefined;
}

interface Chat<Message> extends Omit<Conversation, "messages"> {
  messages: readonly Message[];
  members?: readonly { botId: string; name: string }[] | undefined;
  /** The questions that wait, where the runs don't say so. */
  open?: ReadonlySet<string> | undefined;
}
type Asked = Conversation["messages"][number] & { botId?: string | undefined };

/**
 * The question that a written text answers without being a reply: the newest that waits, whatever was
 * said since. In a group, what names a bot is for no other.
 */
export function questionAnsweredBy<Message extends Asked>(
  { text, mentions = [] }: { text: string; mentions?: readonly string[] },
  chat: Chat<Message>,
): Message | undefined {
  const members = (chat.members ?? []).map(({ botId: id, name }) => ({ id, name }));
  const named = mentionedBotIds({ members, explicitMentions: mentions, text });
  const messages = chat.messages.filter(({ botId }) => named.every((each) => each === botId));
  const newestId = openAskMessageId({ ...chat, messages }, chat.open);
  const newest = messages.find(({ id }) => id === newestId);
  return newest?.blocks.filter(isOpenAsk).every(takesAnyWords) ? newest : undefined;
}

/**
 * A code or a password that is written into a message stays in the chat for good. Most are one word
 * with a digit in it.
 */
export function couldTellSecret(text: string, chat: Chat<Asked>): boolean {
  const { open = answerableAskMessageIds(chat) } = chat;
  const isAsked = chat.messages.some(
    ({ id, blocks }) => open.has(id) && blocks.filter(isOpenAsk).some(isSecretAskBlock),
  );
  return isAsked && /^\S*\p{N}\S*$/u.test(withoutMentions(text, chat.members ?? []));
}
