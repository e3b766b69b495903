/** Changes a group's name and members, or deletes it. */
import { router, useLocalSearchParams } from "expo-router";
import { useState } from "react";
import { confirmDeleteGroup } from "@/client/chats/archivedChats";
import { rpc } from "@/client/rpc/rpc";
import { useAction } from "@/client/useAction";
import { useLoaded } from "@/client/useLoaded";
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
  const { loaded, name, setName, memberIds, setMemberIds, error, saving, save } = useGroup(groupId);
  const { data } = loaded;
  const isValid =
    name.trim() !== "" &&
    memberIds.length >= GROUP_MEMBER_MIN &&
    memberIds.length <= GROUP_MEMBER_MAX;
  const visit = useVisit();
  const remove = () => {
    if (!data) return;
    const isHere = visit();
    confirmDeleteGroup(data.group, () => isHere() && router.dismissTo("/"));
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
      <LoadState {...loaded} />
      {data && (
        <>
          <BotMemberPicker
            bots={data.bots}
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
      )}
    </SettingsPage>
  );
}

async function readGroup(groupId: string | undefined): Promise<{ group: Group; bots: Bot[] }> {
  const [groups, bots] = await Promise.all([rpc("groups/list"), rpc("bots/list")]);
  const group = groups.find(({ id }) => id === groupId);
  if (!group) throw new Error(t("Group not found"));
  return { group, bots: bots.filter(({ archivedAt }) => !archivedAt) };
}

const crewOf = (group: Group) => group.members.map(({ botId }) => botId);

function useGroup(groupId: string | undefined) {
  const visit = useVisit();
  const loaded = useLoaded(() => readGroup(groupId), t("Could not load group"));
  const group = loaded.data?.group;
  /** What the user has changed, perhaps before the group was there. */
  const [typed, setName] = useState<string>();
  const [picked, setMemberIds] = useState<string[]>();
  const name = typed ?? group?.name ?? "";
  const memberIds = picked ?? (group ? crewOf(group) : []);
  const { busy: saving, error, run } = useAction();

  const save = () =>
    run(async () => {
      if (!group) return;
      const isHere = visit();
      const changes = {
        ...(name.trim() !== group.name && { name: name.trim() }),
        ...(memberIds.join() !== crewOf(group).join() && { botIds: memberIds }),
      };
      if (Object.keys(changes).length > 0) {
        await rpc("groups/update", { groupId: group.id, ...changes });
      }
      if (isHere()) goBack();
    }, t("Could not save group"));
  return { loaded, name, setName, memberIds, setMemberIds, error, saving, save };
}
