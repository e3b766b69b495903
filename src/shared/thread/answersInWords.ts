/** What the words of a user answer, whether they were written or said. */
import type { MessageBlock } from "@/contract/thread/messageBlocks";
import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import { clearDecision } from "../voice/spokenDecision";
import {
  type AskBlock,
  answerableAskMessageIds,
  type Conversation,
  isOpenAsk,
  resolveAskChoice,
  wantsLeave,
} from "./asks";

const MEANT = { yes: "allow", no: "deny" } as const;
/** Nobody sees what the actions that give leave are called, and "Thanks" could be the name of one. */
const NAMED_AS: Record<string, RegExp | undefined> = {
  allow: /^(allow|permitir)/i,
  always: /^(always|sempre|permitir sempre)/i,
};

/**
 * What a sentence answers. Nothing, if it answers no such question: leave to act takes a clear yes or
 * no, or the name of an action, and a secret is not for the chat.
 */
export function answerInWords(ask: AskBlock, text: string): string | undefined {
  if (ask.input === "secret") return undefined;
  const decision = clearDecision(text, ask.text);
  const decided = decision && resolveAskChoice(MEANT[decision], ask.actions);
  if (decided) return decided.id;
  const named = resolveAskChoice(text, ask.actions)?.id;
  if (!wantsLeave(ask)) return named ?? text;
  const isMeant = !decision && (NAMED_AS[named ?? ""]?.test(text.trim()) ?? true);
  return isMeant ? named : undefined;
}

type Said = Pick<ThreadMessage, "id" | "runId" | "blocks"> & { role?: ThreadMessage["role"] };
type Chat<Message extends Said> = Omit<Conversation, "messages"> & {
  messages: readonly Message[];
};

const SILENT = new Set<MessageBlock["kind"]>([
  "voice_call",
  "meta",
  "steps",
  "bot_message_sent",
  "bot_message_received",
]);

/** The mark that closes a call says nothing, and neither does what a bot shows of its work. */
const saysSomething = ({ blocks }: Said) =>
  blocks.some((block) => {
    if (block.kind === "progress") return !block.activity && block.text.trim() !== "";
    return !SILENT.has(block.kind);
  });

const isAnswered = ({ blocks }: Said) =>
  blocks.some(({ kind }) => kind === "ask") && !blocks.some(isOpenAsk);

/**
 * The question that a text answers without naming it: only what a bot has said last. Those that were
 * asked together are answered one after the other.
 */
function openQuestion<Message extends Said>(chat: Chat<Message>): Message | undefined {
  const last = chat.messages.findLast(
    (message) => message.role !== "user" && saysSomething(message) && !isAnswered(message),
  );
  return last && answerableAskMessageIds(chat).has(last.id) ? last : undefined;
}

export const openAskMessageId = (chat: Chat<Said> | undefined): string | null =>
  (chat && openQuestion(chat)?.id) ?? null;

/**
 * The same, if the text can be an answer to it. Leave to act is given only where nobody has said
 * anything since, and for what the user had read when they began.
 */
export function questionAnsweredBy<Message extends Said>(
  text: string,
  chat: Chat<Message>,
  hasRead: (question: Message) => boolean,
): Message | undefined {
  const asked = openQuestion(chat);
  const mayAllow = () =>
    asked === chat.messages.findLast(saysSomething) && hasRead(asked as Message);
  return asked && canAnswer(asked, text, mayAllow) ? asked : undefined;
}

export const canAnswer = ({ blocks }: Said, text: string, mayAllow: () => boolean): boolean =>
  blocks.some((block) => {
    if (block.kind !== "ask" || !isOpenAsk(block)) return false;
    const answer = answerInWords(block, text);
    return answer !== undefined && (!wantsLeave(block) || answer === MEANT.no || mayAllow());
  });

/** By this it is known later whether a question is still the one that was read. */
export const wordingOf = ({ id, blocks }: Said) => JSON.stringify([id, blocks]);
