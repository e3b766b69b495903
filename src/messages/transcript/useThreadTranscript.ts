/**
 * Turns the messages of a chat into those that its list draws. Each step is worked out again only
 * when its own input has changed, and gives back the same objects otherwise: a row is drawn again
 * when it is given another object, and a reply that grows should redraw no row but its own.
 */
import { useCallback, useMemo, useState } from "react";
import { useRetained } from "@/client/screen/useRetained";
import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import { shouldShowBotSenderName } from "@/shared/identity/displayName";
import { projectBotMentions } from "@/shared/live/agentCards";
import { peerExchangeLines } from "@/shared/thread/peerLines";
import { expandPeerReplies, foldPeerReplies } from "@/shared/thread/peerReplies";
import { projectMessageReactions } from "@/shared/thread/reactions";
import { applyLocalChoiceDismissals, hasVisibleMessagePresentation } from "./presentation";

/** The questions that the user has waved away, by message. */
type Dismissals = ReadonlyMap<string, ReadonlySet<string>>;

const NO_MESSAGES: ThreadMessage[] = [];
const NOTHING_DISMISSED: Dismissals = new Map();
const NOTHING_EXPANDED: ReadonlySet<string> = new Set();

export function useThreadTranscript(given: ThreadMessage[] | undefined, isGroup: boolean) {
  const messages = given ?? NO_MESSAGES;
  const { withDismissals, dismissChoice } = useChoiceDismissals();
  const [expandedPeerMarkers, setExpandedPeerMarkers] = useState(NOTHING_EXPANDED);

  const showBotSenderName = useMemo(
    () =>
      shouldShowBotSenderName({
        isGroup,
        speakerBotIds: messages.flatMap(({ role, botId }) => (role === "bot" ? [botId] : [])),
      }),
    [isGroup, messages],
  );
  const peerTranscript = useMemo(
    () => foldPeerReplies(messages, { includePeerReceipts: true }),
    [messages],
  );
  const projected = useMemo(() => {
    const shown = expandPeerReplies(peerTranscript, expandedPeerMarkers)
      .map(withDismissals)
      .filter(({ blocks }) => hasVisibleMessagePresentation(blocks));
    const { visibleMessages, mentions, foldedInto } = projectBotMentions(shown);
    return { ...projectMessageReactions(visibleMessages), mentions, foldedInto };
  }, [peerTranscript, expandedPeerMarkers, withDismissals]);
  const reactions = useRetained(projected.reactions);
  const mentions = useRetained(projected.mentions);
  const reactionView = useMemo(
    () => ({ ...projected, reactions, mentions }),
    [projected, reactions, mentions],
  );
  const exchanges = useRetained(
    useMemo(
      () => peerExchangeLines({ ...peerTranscript, messages: reactionView.visibleMessages }),
      [peerTranscript, reactionView],
    ),
  );
  const visibleMessages = useMemo(
    () =>
      reactionView.visibleMessages.filter(
        ({ id }) => !exchanges.lineOf.has(id) || exchanges.lines.has(id),
      ),
    [reactionView, exchanges],
  );
  return {
    showBotSenderName,
    peerTranscript,
    reactionView,
    exchanges,
    visibleMessages,
    setExpandedPeerMarkers,
    dismissChoice,
  };
}

/** Choices that the user waves away are hidden for as long as the chat is open. */
function useChoiceDismissals() {
  const [dismissals, setDismissals] = useState(NOTHING_DISMISSED);
  const dismissChoice = useCallback((messageId: string, question: string) => {
    setDismissals((current) => {
      const questions = current.get(messageId);
      if (questions?.has(question)) return current;
      return new Map(current).set(messageId, new Set([...(questions ?? []), question]));
    });
  }, []);
  const withDismissals = useMemo(() => {
    const copies = new WeakMap<ThreadMessage, ThreadMessage>();
    return (message: ThreadMessage): ThreadMessage => {
      const questions = dismissals.get(message.id);
      if (!questions) return message;
      const known = copies.get(message);
      if (known) return known;
      const blocks = applyLocalChoiceDismissals(message.blocks, questions);
      const copy = blocks === message.blocks ? message : { ...message, blocks };
      copies.set(message, copy);
      return copy;
    };
  }, [dismissals]);
  return { withDismissals, dismissChoice };
}
