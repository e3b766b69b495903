/** The archived chats of all spaces: to look at, to bring back, or to delete. */
import { router, useNavigation } from "expo-router";
import { StyleSheet, Text } from "react-native";
import { confirmDeleteBot, spaceOptions, useArchivedChats } from "@/client/chats/archivedChats";
import { addToSearchInbox, searchInboxSession, useKnownChats } from "@/client/chats/inboxSnapshot";
import { alertFailure } from "@/client/errors/alertFailure";
import { rpc } from "@/client/rpc/rpc";
import { together } from "@/client/screen/useLoaded";
import { useOneAtATime } from "@/client/screen/useOneAtATime";
import { useVisit } from "@/client/screen/useVisit";
import { selectSpace } from "@/client/server/spaceSelection";
import type { Bot } from "@/contract/bots/bots";
import type { Group } from "@/contract/bots/groups";
import { t } from "@/i18n/translate";
import { useI18n } from "@/i18n/useI18n";
import { LoadState } from "@/ui/layout/LoadState";
import { PageError } from "@/ui/layout/PageMessages";
import { SettingsPage } from "@/ui/layout/SettingsPage";
import { openFromSettingsSheet } from "@/ui/navigation/settingsSheet";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";
import { ArchivedBotList } from "./ArchivedBotList";

const without =
  ({ id }: Bot | Group) =>
  <Chat extends { id: string }>(held: Chat[]) =>
    held.filter((each) => each.id !== id);

export function ArchivedBots() {
  useI18n();
  const { mutedForeground } = useMobileTokens();
  const { bots, groups } = useArchivedChats(useKnownChats());
  const { data, error, reload } = together({ bots, groups });
  const visit = useVisit();
  const { busy, openBot } = useOpenBot();

  const restore = async (title: string, change: () => Promise<void>) => {
    const isHere = visit();
    await change().catch((failure) => isHere() && alertFailure(title, failure));
  };
  const restoreBot = (bot: Bot) => {
    const send = async () =>
      rpc("bots/restore", { botId: bot.id }, await spaceOptions(bot.spaceId));
    return restore(t("Could not restore bot"), () => bots.save(without(bot), send));
  };
  const restoreGroup = (group: Group) => {
    const send = async () =>
      rpc("groups/restore", { groupId: group.id }, await spaceOptions(group.spaceId));
    return restore(t("Could not update chat"), () => groups.save(without(group), send));
  };
  const deleteBot = async (bot: Bot) => {
    const isHere = visit();
    try {
      const { requestContext } = await spaceOptions(bot.spaceId);
      if (!isHere()) return;
      confirmDeleteBot(bot, () => bots.show(without(bot)), isHere, requestContext);
    } catch (failure) {
      alertFailure(t("Could not delete bot"), failure);
    }
  };

  if (bots.data?.length || groups.data?.length) {
    return (
      <ArchivedBotList
        bots={bots.data ?? []}
        groups={groups.data ?? []}
        pending={busy}
        onOpen={(bot) => void openBot(bot)}
        onRestore={(bot) => void restoreBot(bot)}
        onDelete={(bot) => void deleteBot(bot)}
        onRestoreGroup={(group) => void restoreGroup(group)}
      >
        <PageError onRetry={() => void reload()}>{error}</PageError>
      </ArchivedBotList>
    );
  }
  return (
    <SettingsPage>
      {data && !error ? (
        <Text style={[typeScale.body, styles.empty, { color: mutedForeground }]}>
          {t("No archived chats")}
        </Text>
      ) : (
        <LoadState error={error} reload={reload} retry={t("Try again.")} />
      )}
    </SettingsPage>
  );
}

/** An archived bot's chat opens in its own space, to be read only. */
function useOpenBot() {
  const navigation = useNavigation();
  const { busy, run } = useOneAtATime();
  const openBot = (bot: Bot): Promise<void> =>
    run(async () => {
      const isSameSession = searchInboxSession();
      try {
        if (bot.spaceId && !(await selectSpace(bot.spaceId))) {
          throw new Error(t("Could not switch spaces"));
        }
        await rpc("threads/get", { botId: bot.id });
        if (!navigation.isFocused()) return;
        addToSearchInbox({ kind: "bot", chat: bot }, isSameSession);
        const params = { botId: bot.id, name: bot.name, readOnly: "1" };
        openFromSettingsSheet(router, { pathname: "/thread", params });
      } catch (failure) {
        if (!navigation.isFocused()) return;
        alertFailure(t("Could not load bot"), failure, () => void openBot(bot));
      }
    });
  return { busy, openBot };
}

const styles = StyleSheet.create({ empty: { margin: "auto" } });
