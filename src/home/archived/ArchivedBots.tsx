/** The archived chats of all spaces: to look at, to bring back, or to delete. */

import { router, useFocusEffect } from "expo-router";
import { useCallback, useRef, useState } from "react";
import { ScrollView, StyleSheet, Text } from "react-native";
import { confirmDeleteBot, loadAllArchivedChats, spaceOptions } from "@/client/chats/archivedChats";
import { addToSearchInbox, searchInboxSession } from "@/client/chats/inboxSnapshot";
import { alertFailure } from "@/client/errors/alertFailure";
import { errorText } from "@/client/errors/errorText";
import { rpc } from "@/client/rpc/rpc";
import { selectSpace } from "@/client/server/spaceSelection";
import type { Bot } from "@/contract/bots/bots";
import type { Group } from "@/contract/bots/groups";
import { t } from "@/i18n/translate";
import { useI18n } from "@/i18n/useI18n";
import { dialogs } from "@/platform/dialogs";
import { LoadFailure } from "@/ui/controls/NativeActionButton";
import { LoadingIndicator } from "@/ui/layout/LoadState";
import { PageError } from "@/ui/layout/PageMessages";
import { useSideInsets } from "@/ui/layout/useSplitView";
import { openFromSettingsSheet } from "@/ui/navigation/settingsSheet";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";
import { ArchivedBotList } from "./ArchivedBotList";

export function ArchivedBots() {
  useI18n();
  const { background, mutedForeground } = useMobileTokens();
  const page = [styles.page, { backgroundColor: background }, useSideInsets()];
  const { bots, groups, error, load, setBots, setGroups } = useArchivedChats();
  const visit = useVisit();
  const { pending, act } = useActions(visit, load);

  const dropBot = (id: string) => setBots((held) => held?.filter((bot) => bot.id !== id));
  const restoreBot = (bot: Bot) =>
    act(t("Could not restore bot"), async () => {
      await rpc("bots/restore", { botId: bot.id }, await spaceOptions(bot.spaceId));
      return () => dropBot(bot.id);
    });
  const restoreGroup = (group: Group) =>
    act(t("Could not update chat"), async () => {
      await rpc("groups/restore", { groupId: group.id }, await spaceOptions(group.spaceId));
      return () => setGroups((held) => held.filter(({ id }) => id !== group.id));
    });
  const deleteBot = async (bot: Bot) => {
    if (pending) return;
    const isHere = visit.note();
    try {
      const { requestContext } = await spaceOptions(bot.spaceId);
      if (!isHere()) return;
      const deleted = () => {
        if (isHere()) dropBot(bot.id);
        if (visit.isFocused()) void load();
      };
      confirmDeleteBot(bot, deleted, isHere, requestContext);
    } catch (failure) {
      alertFailure(t("Could not delete bot"), failure);
    }
  };
  const open = useOpenBot(visit);
  const again = () => void load();

  if (bots?.length || groups.length) {
    return (
      <ArchivedBotList
        bots={bots ?? []}
        groups={groups}
        pending={pending || open.pending}
        onOpen={(bot) => void open.openBot(bot)}
        onRestore={(bot) => void restoreBot(bot)}
        onDelete={(bot) => void deleteBot(bot)}
        onRestoreGroup={(group) => void restoreGroup(group)}
      >
        <PageError onRetry={again}>{error}</PageError>
      </ArchivedBotList>
    );
  }
  return (
    <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={[page, styles.centred]}>
      {error ? (
        <LoadFailure message={error} action={t("Try again.")} onRetry={again} />
      ) : bots ? (
        <Text style={[typeScale.body, { color: mutedForeground }]}>{t("No archived chats")}</Text>
      ) : (
        <LoadingIndicator />
      )}
    </ScrollView>
  );
}

/** A list that could not be loaded keeps what it held. */
function useArchivedChats() {
  const [bots, setBots] = useState<Bot[]>();
  const [groups, setGroups] = useState<Group[]>([]);
  const [error, setError] = useState<string>();
  const loading = useRef<AbortController>(undefined);

  const load = useCallback(async () => {
    loading.current?.abort();
    const own = new AbortController();
    loading.current = own;
    const result = await loadAllArchivedChats(own.signal);
    if (own.signal.aborted) return;
    if (result.bots) setBots(result.bots);
    if (result.groups) setGroups(result.groups);
    const isWhole = result.bots !== null && result.groups !== null;
    setError(isWhole ? undefined : errorText(result.error, t("Could not load chats")));
  }, []);
  useFocusEffect(
    useCallback(() => {
      void load();
      return () => loading.current?.abort();
    }, [load]),
  );
  return { bots, groups, error, load, setBots, setGroups };
}

/** What began before the user left must not reach the screen when they are back. */
function useVisit() {
  const visit = useRef({ number: 0, focused: false });
  useFocusEffect(
    useCallback(() => {
      visit.current.focused = true;
      return () => {
        visit.current = { number: visit.current.number + 1, focused: false };
      };
    }, []),
  );
  return {
    note() {
      const { number } = visit.current;
      return () => visit.current.number === number;
    },
    isFocused: () => visit.current.focused,
  };
}

type Visit = ReturnType<typeof useVisit>;

function usePending() {
  const [pending, setPending] = useState(false);
  useFocusEffect(useCallback(() => () => setPending(false), []));
  return [pending, setPending] as const;
}

/** One action at a time. It gives what to take off the screen once the server has agreed. */
function useActions(visit: Visit, load: () => Promise<void>) {
  const [pending, setPending] = usePending();
  const act = async (failureTitle: string, change: () => Promise<() => void>) => {
    if (pending) return;
    setPending(true);
    const isHere = visit.note();
    try {
      const takeOff = await change();
      if (isHere()) takeOff();
      if (visit.isFocused()) void load();
    } catch (failure) {
      if (isHere()) alertFailure(failureTitle, failure);
    } finally {
      if (isHere()) setPending(false);
    }
  };
  return { pending, act };
}

/** An archived bot's chat opens in its own space, to be read only. */
function useOpenBot(visit: Visit) {
  const [pending, setPending] = usePending();
  const openBot = async (bot: Bot) => {
    if (pending) return;
    setPending(true);
    const isHere = visit.note();
    const session = searchInboxSession();
    try {
      if (bot.spaceId && !(await selectSpace(bot.spaceId))) {
        throw new Error(t("Could not switch spaces"));
      }
      await rpc("threads/get", { botId: bot.id });
      if (!isHere()) return;
      addToSearchInbox({ kind: "bot", chat: bot }, session);
      const params = { botId: bot.id, name: bot.name, readOnly: "1" };
      openFromSettingsSheet(router, { pathname: "/thread", params });
    } catch (failure) {
      if (!isHere()) return;
      dialogs.alert(t("Could not load bot"), errorText(failure, t("Try again.")), [
        { text: t("Cancel"), style: "cancel" },
        { text: t("Try again."), onPress: () => isHere() && void openBot(bot) },
      ]);
    } finally {
      if (isHere()) setPending(false);
    }
  };
  return { pending, openBot };
}

const styles = StyleSheet.create({
  page: { flexGrow: 1 },
  centred: { alignItems: "center", justifyContent: "center", padding: 24 },
});
