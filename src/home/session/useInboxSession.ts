/** Brings an inbox to life: its first sight, its polls, and the number on the app's icon. */
import { useFocusEffect, usePathname } from "expo-router";
import { useCallback, useEffect, useState } from "react";
import { offerPasskeyOnce } from "@/account/passkeys/offerPasskeyOnce";
import { onOutdated } from "@/client/cache/changes";
import { type InboxSpace, onChatRemoved, setSearchInbox } from "@/client/chats/inboxSnapshot";
import {
  forgetAppBadge,
  syncInboxAppBadge,
  unreadChatCount,
} from "@/client/notifications/appBadge";
import { registerPushToken } from "@/client/notifications/pushToken";
import { loadSessionToken } from "@/client/session/sessionToken";
import { appState } from "@/platform/appState";
import { loadActivityMode, saveActivityMode } from "./activityMode";
import type { Inbox, InboxState } from "./Inbox";
import { useForegroundPoll } from "./useForegroundPoll";

const INBOX_POLL_INTERVAL_MS = 15_000;
const ACTIVITY_POLL_INTERVAL_MS = 60_000;

export function useInboxSession(inbox: Inbox, sharing: boolean) {
  /** Unknown until the device has been asked. */
  const [hasSession, setHasSession] = useState<boolean>();
  const [hasReadSaved, setHasReadSaved] = useState(false);
  useEffect(() => {
    loadSessionToken().then((token) => setHasSession(token !== ""));
  }, []);
  useEffect(() => {
    if (!hasSession) return;
    inbox.showSaved().then(() => setHasReadSaved(true));
    if (!sharing) registerPushToken().catch(() => {});
  }, [inbox, hasSession, sharing]);

  useEffect(() => onChatRemoved((chatId) => inbox.removeChat(chatId)), [inbox]);
  // Behind another screen the inbox waits for its user, whose return loads it.
  useFocusEffect(useCallback(() => onOutdated("spaces/list", () => inbox.loadSoon()), [inbox]));

  const isSignedIn = hasSession === true;
  const activity = useActivityMode(inbox, isSignedIn);
  useForegroundPoll(() => inbox.load(), INBOX_POLL_INTERVAL_MS, isSignedIn);
  useForegroundPoll(
    () => inbox.loadActivity(),
    ACTIVITY_POLL_INTERVAL_MS,
    isSignedIn && activity.activityMode,
  );
  return { hasSession, isReady: hasSession === false || hasReadSaved, ...activity };
}

function useActivityMode(inbox: Inbox, hasSession: boolean) {
  const [activityMode, setActivityMode] = useState(false);
  useEffect(() => {
    loadActivityMode().then(setActivityMode);
  }, []);
  useEffect(
    () => inbox.followActivity(hasSession && activityMode),
    [inbox, hasSession, activityMode],
  );
  const toggleActivityMode = useCallback(() => {
    setActivityMode(!activityMode);
    void saveActivityMode(!activityMode);
  }, [activityMode]);
  return { activityMode, toggleActivityMode };
}

/** What the rest of the app, and the device, learn from the inbox. */
export function usePublishedInbox(spaces: readonly InboxSpace[], state: InboxState) {
  const { account, badgeGeneration } = state;
  const isKnown = account !== undefined;
  useEffect(() => {
    if (isKnown) setSearchInbox(spaces);
  }, [spaces, isKnown]);

  const unread = unreadChatCount(spaces);
  useEffect(() => {
    if (isKnown && badgeGeneration !== undefined) void syncInboxAppBadge(unread, badgeGeneration);
  }, [unread, isKnown, badgeGeneration]);
  // While the app was away, notifications may have changed the number.
  useEffect(
    () =>
      appState.subscribe((activity) => {
        if (activity === "active") forgetAppBadge();
      }),
    [],
  );
}

/** Draws nothing, so that the inbox isn't drawn with each change of the path. */
export function PasskeyOffer({ userId }: { userId: string | undefined }) {
  // An inbox beside another screen has the focus as well, but there the user is busy elsewhere.
  const isInFront = usePathname() === "/";
  useEffect(() => {
    if (!userId || !isInFront) return;
    let isLookedAt = true;
    void offerPasskeyOnce(userId, () => isLookedAt);
    return () => {
      isLookedAt = false;
    };
  }, [userId, isInFront]);
  return null;
}
