/** The chat with one bot or one group, from its newest message up. */
import { useContext, useEffect, useMemo } from "react";
import { StyleSheet, View } from "react-native";
import { KeyboardAvoidingView } from "react-native-keyboard-controller";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { threadTargetOf } from "@/client/thread/threadTarget";
import { cronLabels } from "@/i18n/cronLabels";
import { t } from "@/i18n/translate";
import { useI18n } from "@/i18n/useI18n";
import { FailedSendBubble } from "@/messages/bubble/FailedSendBubble";
import { MarkdownArtifactPreview } from "@/messages/cards/MarkdownArtifactPreview";
import { speakerNameFor } from "@/messages/row/messagePreview";
import { SelectTextSheet } from "@/messages/row/SelectTextSheet";
import { buildComposerMentionOptions } from "@/shared/composer/mentionOptions";
import { channelMessageSender } from "@/shared/thread/replyPreview";
import { createThreadHeaderStyles } from "@/ui/header/threadHeader";
import { GentleHeight } from "@/ui/layout/GentleHeight";
import { readableGutters } from "@/ui/layout/splitPane";
import { InboxBesideContext, useHeaderHeightIfAny, useSplitView } from "@/ui/layout/useSplitView";
import { useMobileTokens, useThemedStyles } from "@/ui/theme/useTheme";
import { composerDraftScope } from "../composer/composerDrafts";
import { ThreadComposerDock } from "../composer/ThreadComposerDock";
import { useThreadMentionCatalog } from "../composer/useThreadMentionCatalog";
import { liveEndRunError } from "../history/messageJump";
import { LoadEarlierButton } from "../list/LoadEarlierButton";
import { ThreadMessageList } from "../list/ThreadMessageList";
import { ThreadWorkingFooter } from "../list/ThreadWorkingFooter";
import { QuoteSheet } from "../send/QuoteSheet";
import { ThreadFetchErrorNotice } from "./errorNotices";
import { RunFailureNotice } from "./RunFailureNotice";
import { useAgentSkills } from "./threadAccount";
import { BotActionsModal } from "./threadHeader";
import { useLatestActions } from "./useLatestActions";
import { headerClearance, type ThreadProps, useThread } from "./useThread";
import { workingState } from "./workingState";

const SIDE_PADDING = 20;

type OpenThread = ReturnType<typeof useThread>;

export function Thread(props: ThreadProps) {
  const { background } = useMobileTokens();
  const column = useReadableColumn();
  const thread = useThread(props, column.width);
  return (
    <View style={[styles.screen, { backgroundColor: background }]}>
      <KeyboardAvoidingView
        behavior="padding"
        keyboardVerticalOffset={useHeaderHeightIfAny()}
        style={[styles.screen, column.padding]}
      >
        <Messages thread={thread} />
        <ThreadFetchErrorNotice
          error={thread.feedback.error}
          showingSaved={thread.history.showingSaved}
        />
        <Composer thread={thread} {...props} />
      </KeyboardAvoidingView>
      <Overlays thread={thread} />
    </View>
  );
}

function useReadableColumn() {
  const { contentWidth } = useSplitView();
  const { left, right } = useSafeAreaInsets();
  const insets = { left: useContext(InboxBesideContext) ? 0 : left, right };
  const gutters = readableGutters(contentWidth, insets);
  return {
    width: contentWidth - gutters.left - gutters.right,
    padding: {
      paddingLeft: SIDE_PADDING + gutters.left,
      paddingRight: SIDE_PADDING + gutters.right,
    },
  };
}

const workOf = (thread: OpenThread) => workingState({ ...thread, snapshot: thread.history.snap });

function Messages({ thread }: { thread: OpenThread }) {
  const { scroll, paging, rows, feedback, send, history } = thread;
  const { bottom } = useSafeAreaInsets();
  const failures = liveEndRunError(thread.failures, scroll.pinnedNewerCursor) ?? [];
  const work = workOf(thread);
  return (
    <ThreadMessageList
      scroll={scroll}
      pinnedListHandlers={paging.pinnedListHandlers}
      headerClearance={headerClearance}
      isLoading={!history.snap && !feedback.error}
      bottomInset={thread.readOnly ? bottom : 0}
      visibleMessages={thread.transcript.visibleMessages}
      liveItems={rows.liveItems}
      renderItem={rows.renderItem}
      renderMessageRow={rows.renderMessageRow}
      loadEarlierControl={
        history.snap?.olderCursor == null ? null : (
          <LoadEarlierButton loading={paging.loadingOlder} onPress={paging.loadOlderMessages} />
        )
      }
      failedSendBubbles={feedback.unsentSends.map((entry) => (
        <FailedSendBubble
          key={entry.clientNonce}
          send={entry}
          needsModel={thread.account?.needsModel}
          onRetry={send.retry}
          onDelete={feedback.discard}
        />
      ))}
      errorNotice={
        <GentleHeight>
          {failures.map((failure) => (
            <RunFailureNotice
              key={failure.runId}
              failure={failure}
              name={thread.inGroup ? (nameOf(thread, failure.botId) ?? t("Bot")) : undefined}
            />
          ))}
        </GentleHeight>
      }
      workingFooter={<ThreadWorkingFooter bots={work.bots} label={work.label} />}
      loadingNewer={paging.loadingNewer}
      showLatest={thread.sync.showLatest}
    />
  );
}

function Composer({ thread, userId }: ThreadProps & { thread: OpenThread }) {
  const { botId, groupId, send, attachments } = thread;
  const { t } = useI18n();
  const { composerFade } = useThemedStyles(createThreadHeaderStyles);
  const { targets, onMentionRequested } = useMentionTargets(thread);
  const replyTargetId = send.replyTarget?.id;
  // After the menu has closed, which gives the focus back to where it was.
  useEffect(() => {
    if (replyTargetId) send.composerRef.current?.focus();
  }, [replyTargetId, send.composerRef]);
  const draftScope = useMemo(
    () => composerDraftScope(userId, botId, groupId),
    [userId, botId, groupId],
  );
  const actions = useLatestActions({
    onDismissReply() {
      send.setReplyTarget(undefined);
      send.setReplyQuote(undefined);
    },
    onRemoveAttachment: (id: string) =>
      attachments.setPendingAttachments((pending) => pending.filter((each) => each.id !== id)),
    attachFrom: attachments.attachFrom,
    send: send.send,
    stop: send.stop,
    startVoiceCall: thread.call.startVoiceCall,
    onSlashAction: send.runSlashAction,
  });
  return (
    <ThreadComposerDock
      {...actions}
      composerRef={send.composerRef}
      botId={botId}
      groupId={groupId}
      hidden={thread.readOnly}
      fadeStyle={composerFade}
      replyTarget={send.replyTarget}
      replyAuthor={replyAuthorOf(thread)}
      replyQuote={send.replyQuote}
      attachmentNotice={attachments.attachmentNotice}
      attachments={attachments.activePendingAttachments}
      attachActions={attachments.attachActions}
      draftScope={draftScope}
      agentSkills={useAgentSkills()}
      composerMentionTargets={targets}
      onMentionRequested={onMentionRequested}
      composerPrompt={t("Message {name}", { name: thread.displayName })}
      onCall={thread.onCall}
      working={workOf(thread).working}
      sending={send.sending || attachments.shareImporting}
    />
  );
}

function useMentionTargets({ groupId, inGroup, roster }: OpenThread) {
  const { mentionBots: bots, mentionGroups: groups } = roster;
  const { routines, connectors, onMentionRequested } = useThreadMentionCatalog(bots);
  const { locale } = useI18n();
  const targets = useMemo(
    () =>
      buildComposerMentionOptions({
        query: "",
        includeEveryone: inGroup,
        bots,
        groups,
        routines,
        cronLabels: cronLabels(locale),
        connectors,
        ...(groupId && { currentGroupId: groupId }),
      }),
    [inGroup, groupId, bots, groups, routines, connectors, locale],
  );
  return { targets, onMentionRequested };
}

const nameOf = ({ roster, history }: OpenThread, botId: string | undefined) =>
  speakerNameFor(roster.mentionBots, history.snap?.members, botId);

/** Whose message the user replies to. */
function replyAuthorOf(thread: OpenThread): string {
  const { replyTarget } = thread.send;
  if (!replyTarget) return "";
  if (replyTarget.role === "user") return channelMessageSender(replyTarget.blocks) ?? t("You");
  return nameOf(thread, replyTarget.botId) ?? thread.displayName;
}

function Overlays({ thread }: { thread: OpenThread }) {
  const { header, send } = thread;
  const threadTarget = threadTargetOf(thread);
  return (
    <>
      {header.botActionsOpen && (
        <BotActionsModal actions={header.botActions} onClose={header.closeBotActions} />
      )}
      <SelectTextSheet text={thread.selectedText} onClose={() => thread.setSelectedText(null)} />
      {thread.previewedFile && threadTarget && (
        <MarkdownArtifactPreview
          threadTarget={threadTarget}
          file={thread.previewedFile}
          onClose={() => thread.setPreviewedFile(undefined)}
        />
      )}
      {send.quoteTarget && (
        <QuoteSheet
          message={send.quoteTarget}
          onCancel={() => send.setQuoteTarget(undefined)}
          onQuote={(quote) => {
            send.setReplyTarget(send.quoteTarget);
            send.setReplyQuote(quote);
            send.setQuoteTarget(undefined);
          }}
        />
      )}
    </>
  );
}

const styles = StyleSheet.create({ screen: { flex: 1 } });
