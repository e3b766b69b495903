/** Changes a group's name and members, or deletes it. */
import { router, useLocalSearchParams } from "expo-router";
import { useEffect, useState } from "react";
import { confirmDeleteGroup, notifyArchivedChatsChanged } from "@/client/chats/archivedChats";
import { errorText } from "@/client/errors/errorText";
import { rpc } from "@/client/rpc/rpc";
import { useVisit } from "@/client/useVisit";
import type { Bot } from "@/contract/bots/bots";
import type { Group } from "@/contract/bots/groups";
import {
  GROUP_MEMBER_MAX,
  GROUP_MEMBER_MIN,
  GROUP_NAME_MAX_LENGTH,
} from "@/contract/bots/groupValues";
import { t } from "@/i18n/translate";
import { useI18n } from "@/i18n/useI18n";
import { ErrorText } from "@/ui/controls/ErrorText";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { SettingsGroup, SettingsInputRow } from "@/ui/controls/SettingsGroup";
import { LoadState } from "@/ui/layout/LoadState";
import { SettingsPage } from "@/ui/layout/SettingsPage";
import { goBack } from "@/ui/navigation/goBack";
import { BotMemberPicker } from "./BotMemberPicker";

export function GroupSettingsScreen() {
  const { groupId } = useLocalSearchParams<{ groupId?: string }>();
  return <GroupSettings key={groupId} groupId={groupId} />;
}

function GroupSettings({ groupId }: { groupId: string | undefined }) {
  useI18n();
  const group = useGroup(groupId);
  const { loaded, name, setName, memberIds, setMemberIds, error, saving, save } = group;
  const isValid =
    name.trim() !== "" &&
    memberIds.length >= GROUP_MEMBER_MIN &&
    memberIds.length <= GROUP_MEMBER_MAX;
  const visit = useVisit();
  const remove = () => {
    if (!loaded) return;
    const isHere = visit();
    confirmDeleteGroup(loaded.group, () => {
      notifyArchivedChatsChanged();
      if (isHere()) router.dismissTo("/");
    });
  };
  return (
    <SettingsPage keyboardDismissMode="on-drag">
      <SettingsGroup label={t("Name")}>
        <SettingsInputRow
          accessibilityLabel={t("Name")}
          placeholder={t("Group name")}
          maxLength={GROUP_NAME_MAX_LENGTH}
          returnKeyType="done"
          value={name}
          onChangeText={setName}
        />
      </SettingsGroup>
      {loaded ? (
        <>
          <BotMemberPicker
            bots={loaded.bots}
            selected={memberIds}
            onChange={setMemberIds}
            onOpenBot={(bot) =>
              router.push({ pathname: "/bot-profile", params: { botId: bot.id, name: bot.name } })
            }
            disabled={saving}
          />
          <NativeActionButton
            label={saving ? t("Saving…") : t("Save")}
            prominence="primary"
            disabled={!isValid || saving}
            onPress={() => void save()}
          />
          <ErrorText flush>{error}</ErrorText>
          <NativeActionButton
            label={t("Delete group")}
            prominence="destructive"
            fill={false}
            onPress={remove}
          />
        </>
      ) : (
        <LoadState error={error} reload={group.retry} />
      )}
    </SettingsPage>
  );
}

function useGroup(groupId: string | undefined) {
  const visit = useVisit();
  const [loaded, setLoaded] = useState<{ group: Group; bots: Bot[] }>();
  /** Also what the user typed before the group was there. */
  const [typed, setName] = useState<string>();
  const name = typed ?? loaded?.group.name ?? "";
  const [memberIds, setMemberIds] = useState<string[]>([]);
  const [error, setError] = useState<string>();
  const [saving, setSaving] = useState(false);
  const [attempt, setAttempt] = useState(0);
  useEffect(() => {
    if (!groupId) return;
    setError(undefined);
    let isWanted = true;
    const load = async () => {
      const [groups, bots] = await Promise.all([rpc("groups/list"), rpc("bots/list")]);
      const group = groups.find(({ id }) => id === groupId);
      if (!group) throw new Error(t("Group not found"));
      if (!isWanted) return;
      setLoaded({ group, bots: bots.filter(({ archivedAt }) => !archivedAt) });
      setMemberIds(group.members.map(({ botId }) => botId));
    };
    load().catch((failure) => isWanted && setError(errorText(failure, t("Could not load group"))));
    return () => {
      isWanted = false;
    };
  }, [groupId, attempt]);

  const save = async () => {
    if (!loaded || saving) return;
    const { group } = loaded;
    const isHere = visit();
    setSaving(true);
    setError(undefined);
    const isSameCrew = memberIds.join() === group.members.map(({ botId }) => botId).join();
    const changes = {
      ...(name.trim() !== group.name && { name: name.trim() }),
      ...(!isSameCrew && { botIds: memberIds }),
    };
    try {
      if (Object.keys(changes).length > 0) {
        await rpc("groups/update", { groupId: group.id, ...changes });
      }
      if (isHere()) goBack();
    } catch (failure) {
      setError(errorText(failure, t("Could not save group")));
    } finally {
      setSaving(false);
    }
  };
  const retry = async () => setAttempt(attempt + 1);
  return { loaded, name, setName, memberIds, setMemberIds, error, retry, saving, save };
}
