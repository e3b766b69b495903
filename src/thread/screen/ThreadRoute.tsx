/**
 * Opens a chat: waits until it is clear who is signed in, and goes to the space that holds the chat
 * where a notification or a link names one.
 */

import { router, useIsFocused, useLocalSearchParams, useNavigation } from "expo-router";
import { useEffect, useState, useSyncExternalStore } from "react";
import { StyleSheet, Text, View } from "react-native";
import { draftMoves } from "@/client/cache/draftFolder";
import { integrationsCacheScope } from "@/client/cache/integrationsScope";
import { errorText } from "@/client/errors/errorText";
import { useStore } from "@/client/screen/useStore";
import { currentApiBase } from "@/client/server/apiBase";
import { rememberSession } from "@/client/server/place";
import {
  lostSpace,
  selectedSpaceId,
  spaceSelectionGeneration,
} from "@/client/server/selectedSpace";
import { selectSpace } from "@/client/server/spaceSelection";
import {
  currentReadySessionGeneration,
  currentSessionGeneration,
  subscribeSessionGeneration,
} from "@/client/session/sessionGeneration";
import { loadVerifiedIntegrationsScope } from "@/client/session/verifiedScope";
import { t } from "@/i18n/translate";
import { useI18n } from "@/i18n/useI18n";
import { isUnauthorizedError } from "@/shared/request/retry";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { LoadState } from "@/ui/layout/LoadState";
import {
  singleRouteParam,
  threadRouteSpaceOnFocus,
  threadSpaceRequest,
  threadSpaceSwitchResult,
} from "@/ui/navigation/threadSpace";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";
import { Thread } from "./Thread";
import { useCurrentTarget, useThreadParams } from "./threadParams";

const RETRY_AFTER_MS = 5_000;
const SPACE_SETTLES_MS = 500;

export function ThreadRoute() {
  const { background } = useMobileTokens();
  const session = useSession();
  const { user, failure } = useVerifiedUser(session);
  const space = useChatSpace();
  const { botId, groupId } = useThreadParams();
  const isCurrentTarget = useCurrentTarget({ botId, groupId });
  const draftsMoved = useStore(draftMoves);
  const page = [styles.page, { backgroundColor: background }];
  if (space === "failed") return <SpaceUnavailable />;
  const isReady = user?.generation === session.current;
  return (
    <View style={page}>
      {space === "ready" && user && (
        // Hidden, not unmounted: the same chat goes on once the new session is known.
        <View style={isReady ? styles.chat : styles.hidden}>
          <Thread
            // Each chat begins anew: nothing in it has to expect another one.
            key={JSON.stringify([user.key, groupId ?? botId, draftsMoved])}
            sessionEpoch={session.ready}
            userId={user.userId}
            isCurrentTarget={isCurrentTarget}
          />
        </View>
      )}
      {(space === "switching" || !isReady) && (
        <LoadState error={failure?.text} reload={async () => failure?.retry()} />
      )}
    </View>
  );
}

interface Session {
  current: number;
  /** The last session that is complete. While the session changes, it is behind the current one. */
  ready: number;
}

const useSession = (): Session => ({
  current: useSyncExternalStore(subscribeSessionGeneration, currentSessionGeneration),
  ready: useSyncExternalStore(subscribeSessionGeneration, currentReadySessionGeneration),
});

interface VerifiedUser {
  /** Another server or user means another chat, also where the ids are the same. */
  key: string;
  generation: number;
  userId: string;
}

/** The user is looked for again and again. Who presses "Retry" doesn't want to wait for that. */
interface Failure {
  text: string;
  retry: () => void;
}

function useVerifiedUser({ current, ready }: Session) {
  const [user, setUser] = useState<VerifiedUser>();
  const [failure, setFailure] = useState<Failure>();
  useEffect(() => {
    if (current !== ready) return;
    const apiBase = currentApiBase();
    const isSameSession = rememberSession();
    let isWanted = true;
    let retry: ReturnType<typeof setTimeout> | undefined;
    const verify = async () => {
      const selection = spaceSelectionGeneration();
      try {
        const stored = await loadVerifiedIntegrationsScope();
        const scope = stored?.apiBase === apiBase ? stored : await integrationsCacheScope();
        if (!isWanted || !isSameSession()) return;
        const key = JSON.stringify([apiBase, scope.userId]);
        setUser({ key, generation: current, userId: scope.userId });
        setFailure(undefined);
      } catch (error) {
        if (!isWanted) return;
        // The app has gone to the chat's space meanwhile, and the answer was about another one.
        if (selection !== spaceSelectionGeneration()) {
          retry = setTimeout(verify, SPACE_SETTLES_MS);
          return;
        }
        setFailure({
          text: errorText(error, t("Could not continue")),
          retry: () => {
            clearTimeout(retry);
            setFailure(undefined);
            void verify();
          },
        });
        // A firewall may refuse for a while what the server allows. An ended session leads away.
        if (!isUnauthorizedError(error)) retry = setTimeout(verify, RETRY_AFTER_MS);
      }
    };
    void verify();
    return () => {
      isWanted = false;
      clearTimeout(retry);
    };
  }, [current, ready]);
  return { user, failure };
}

/** Brings the app into the chat's space each time the chat comes to the front. */
function useChatSpace(): "ready" | "switching" | "failed" {
  const { spaceId } = useLocalSearchParams<{ spaceId?: string | string[] }>();
  useOwnSpace(spaceId);
  const focused = useIsFocused();
  const [held, setHeld] = useState(() => ({
    appliedFocus: focused,
    activeSpaceId: selectedSpaceId(),
    switchFailed: false,
  }));
  const { appliedFocus, activeSpaceId, switchFailed } = threadRouteSpaceOnFocus({
    ...held,
    focused,
    liveSpaceId: selectedSpaceId(),
  });
  if (appliedFocus !== held.appliedFocus) setHeld({ appliedFocus, activeSpaceId, switchFailed });

  const lost = useStore(lostSpace);
  const request = threadSpaceRequest(spaceId, activeSpaceId);
  const wanted = request.action === "switch" ? request.spaceId : undefined;
  useEffect(() => {
    if (!focused || !wanted) return;
    let isWanted = true;
    const settle = (succeeded: boolean) => {
      if (!isWanted) return;
      const result = threadSpaceSwitchResult(wanted, succeeded, selectedSpaceId());
      setHeld((before) =>
        result === "ready"
          ? { ...before, activeSpaceId: wanted, switchFailed: false }
          : { ...before, switchFailed: true },
      );
    };
    setHeld((before) => (before.switchFailed ? { ...before, switchFailed: false } : before));
    selectSpace(wanted).then(settle, () => settle(false));
    return () => {
      isWanted = false;
    };
  }, [focused, wanted]);

  if (request.action === "unavailable") return "failed";
  // An old notification may name a space that is gone.
  if (lost !== null && lost === singleRouteParam(spaceId)) return "failed";
  if (request.action === "show") return "ready";
  return switchFailed ? "failed" : "switching";
}

/**
 * Lets a chat name the space in which it was opened. A notification may lead from it to a chat of
 * another one, and whoever then goes back must come back to the first space, too.
 */
function useOwnSpace(named: string | string[] | undefined) {
  const navigation = useNavigation<{ setParams: (params: { spaceId: string }) => void }>();
  useEffect(() => {
    const spaceId = selectedSpaceId();
    if (named === undefined && spaceId) navigation.setParams({ spaceId });
  }, [navigation, named]);
}

function SpaceUnavailable() {
  const { t } = useI18n();
  const { foreground, background } = useMobileTokens();
  return (
    <View style={[styles.page, styles.centred, { backgroundColor: background }]}>
      <Text style={[typeScale.body, { color: foreground }]}>{t("Could not switch spaces")}</Text>
      <NativeActionButton
        label={t("Return to inbox")}
        prominence="secondary"
        fill={false}
        style={styles.button}
        onPress={() => router.replace("/")}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  chat: { flex: 1 },
  hidden: { display: "none" },
  button: { alignSelf: "center" },
  centred: { alignItems: "center", justifyContent: "center", gap: 20, padding: 24 },
});
