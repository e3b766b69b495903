/** Which question of the open chat a message answers, when it isn't a reply. */
import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import type { ComposerSendPlan } from "@/shared/composer/sendPlan";
import { openAskMessageId, questionAnsweredBy, wordingOf } from "@/shared/thread/answersInWords";
import { mentionedBotIds, withoutMentions } from "@/shared/thread/groupMentions";
import type { ThreadHistory, ThreadListScroll } from "../types";

interface Chat {
  history: ThreadHistory;
  /** As they are drawn. */
  visibleMessages: readonly ThreadMessage[];
  scroll: ThreadListScroll;
}

const asDrawn = ({ history, visibleMessages }: Chat) =>
  history.snap ? { ...history.snap, messages: visibleMessages } : undefined;

export const openQuestionId = (chat: Chat) => openAskMessageId(asDrawn(chat));

/**
 * What somebody has before them who begins to write. `sentAfter` is the question at which they wrote
 * last: they may go on with that, though it has yet to arrive.
 */
export function questionInSight(chat: Chat, sentAfter: string | null): string | undefined {
  const { scroll, visibleMessages } = chat;
  const askedId = openQuestionId(chat);
  const isHidden = scroll.showPinnedPage || scroll.behavior.state.detached;
  if (isHidden || askedId === sentAfter) return undefined;
  const asked = visibleMessages.find(({ id }) => id === askedId);
  return asked && wordingOf(asked);
}

/** In a group, what is addressed to others answers nobody's question. */
export function answeredQuestion(
  chat: Chat,
  { trimmed: text, mentionPayload, rerouteGroupId }: ComposerSendPlan,
  readQuestion: string | undefined,
): ThreadMessage | undefined {
  const drawn = asDrawn(chat);
  if (!drawn || rerouteGroupId !== null) return undefined;
  const members = (drawn.members ?? []).map(({ botId: id, name }) => ({ id, name }));
  const hasRead = (each: ThreadMessage) => wordingOf(each) === readQuestion;
  const asked = questionAnsweredBy(withoutMentions(text, members), drawn, hasRead);
  const explicitMentions = mentionPayload.map(({ id }) => id);
  const addressed = mentionedBotIds({ members, explicitMentions, text });
  return addressed.some((id) => id !== asked?.botId) ? undefined : asked;
}
