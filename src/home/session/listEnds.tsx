/** What stands above the chats, below them, and in their place. */
import type { Href } from "expo-router";
import { StyleSheet, Text, View } from "react-native";
import { replaceWithSignIn } from "@/account/signIn/signInRoute";
import { signOut } from "@/client/auth/account";
import { useI18n } from "@/i18n/useI18n";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { GentleHeight } from "@/ui/layout/GentleHeight";
import { InboxSkeleton } from "@/ui/layout/loading";
import { useThemedStyles } from "@/ui/theme/useTheme";
import { ActivitySection } from "../activity/ActivitySection";
import { createHomeStyles } from "../inbox/homeStyles";
import { InboxListFooter } from "../inbox/InboxListFooter";
import { type InboxItem, inboxNeedsCreateHint } from "../inbox/inboxItems";
import { FirstRun } from "../start/FirstRun";
import { HomeErrorState } from "../start/HomeErrorState";
import type { Inbox, InboxState } from "./Inbox";
import { useArchivedCount } from "./useArchivedCount";

interface EndProps {
  inbox: Inbox;
  state: InboxState;
  items: readonly InboxItem[];
  sharing: boolean;
  /** Nothing could be loaded, and no chat is known from before. */
  failed: boolean;
  openChat: (route: Href) => void;
  chooseInboxSpace: (spaceId: string) => void;
}

export function ListTop(props: EndProps & { activityMode: boolean }) {
  const { state, sharing, failed, activityMode, chooseInboxSpace } = props;
  const { t } = useI18n();
  const { note } = useThemedStyles(createHomeStyles);
  const { activity, spaces, spaceRecoveryId, spaceBusy } = state;
  const problem = state.actionError ?? (failed ? undefined : state.loadError?.message);
  const hasActivity = activity.active.length + activity.recent.length > 0;
  return (
    <GentleHeight>
      {problem && (
        <Text accessibilityRole="alert" accessibilityLiveRegion="assertive" style={note}>
          {problem}
        </Text>
      )}
      {spaceRecoveryId && (
        <NativeActionButton
          label={t("Try again.")}
          prominence="secondary"
          disabled={spaceBusy}
          style={styles.recovery}
          onPress={() => chooseInboxSpace(spaceRecoveryId)}
        />
      )}
      {!sharing && activityMode && hasActivity && (
        <ActivitySection activity={activity} spaces={spaces} />
      )}
    </GentleHeight>
  );
}

export function ListEmpty({ inbox, state, sharing, failed, openChat }: EndProps) {
  const { loadError, account, loading, refreshing } = state;
  if (failed && loadError) {
    return (
      <HomeErrorState
        {...loadError}
        loading={loading && !refreshing}
        onRetry={() => void inbox.refresh()}
        onSignIn={() => void signOutAndIn()}
      />
    );
  }
  if (!account) {
    return (
      <View style={styles.loading}>
        <InboxSkeleton />
      </View>
    );
  }
  return sharing ? null : <FirstRun openChat={openChat} />;
}

async function signOutAndIn() {
  await signOut().catch(() => {});
  replaceWithSignIn();
}

export function ListBottom({ state, items, sharing, failed, openChat }: EndProps) {
  // Whether the first load has come: until then, others are waited for.
  const isFresh = state.badgeGeneration !== undefined;
  const archivedCount = useArchivedCount(state.spaces, !sharing && isFresh);
  const isEmpty = !sharing && !failed && inboxNeedsCreateHint(items);
  const isKnown = state.account !== undefined;
  return (
    <>
      {isEmpty && isKnown && <FirstRun openChat={openChat} />}
      <InboxListFooter
        createHint={isEmpty && !isKnown}
        archivedCount={sharing ? 0 : archivedCount}
      />
    </>
  );
}

const styles = StyleSheet.create({
  recovery: { marginHorizontal: 16, marginBottom: 8 },
  /** The placeholder keeps free the room of a header, which stands there already. */
  loading: { marginTop: -82 },
});
