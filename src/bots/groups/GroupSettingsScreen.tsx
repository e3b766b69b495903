/** Changes a group's name and members, or deletes it. */
import { router, useLocalSearchParams } from "expo-router";
import { useState } from "react";
import { rpcQuery } from "@/client/cache/queryCache";
import { confirmDeleteGroup } from "@/client/chats/archivedChats";
import { rpc } from "@/client/rpc/rpc";
import { useAction } from "@/client/screen/useAction";
import { together, useLoaded } from "@/client/screen/useLoaded";
import { useVisit } from "@/client/screen/useVisit";
import type { Group } from "@/contract/bots/groups";
import {
  GROUP_MEMBER_MAX,
  GROUP_MEMBER_MIN,
  GROUP_NAME_MAX_LENGTH,
} from "@/contract/bots/groupValues";
import { t } from "@/i18n/translate";
import { useI18n } from "@/i18n/useI18n";
import { errorStatus } from "@/shared/request/retry";
import { ErrorText } from "@/ui/controls/ErrorText";
import { SettingsGroup, SettingsInputRow, SettingsRow } from "@/ui/controls/SettingsGroup";
import { LoadState } from "@/ui/layout/LoadState";
import { PageButton, PageError } from "@/ui/layout/PageMessages";
import { SettingsPage } from "@/ui/layout/SettingsPage";
import { useLeaveQuestion } from "@/ui/navigation/useLeaveQuestion";
import { BotMemberPicker } from "./BotMemberPicker";

export function GroupSettingsScreen() {
  const { groupId } = useLocalSearchParams<{ groupId?: string }>();
  return <GroupSettings key={groupId} groupId={groupId} />;
}

function GroupSettings({ groupId }: { groupId: string | undefined }) {
  useI18n();
  const groups = useLoaded(rpcQuery("groups/list"), t("Could not load group"));
  const bots = useLoaded(rpcQuery("bots/list"), t("Could not load group"));
  const loaded = together({ groups, bots });
  const group = groups.data?.find(({ id }) => id === groupId);
  const form = useGroupForm(group, groups.reload);
  const { name, memberIds, saving } = form;
  const isValid =
    name.trim() !== "" &&
    memberIds.length >= GROUP_MEMBER_MIN &&
    memberIds.length <= GROUP_MEMBER_MAX;
  const visit = useVisit();
  const remove = (deleted: Group) => {
    const isHere = visit();
    confirmDeleteGroup(deleted, () => isHere() && router.dismissTo("/"));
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
          onChangeText={form.setName}
        />
      </SettingsGroup>
      {groups.isFresh && !group ? (
        <ErrorText>{t("Group not found")}</ErrorText>
      ) : (
        <LoadState inline {...loaded} data={group && loaded.data} />
      )}
      {loaded.data && group && (
        <>
          <BotMemberPicker
            bots={(bots.data ?? []).filter(({ archivedAt }) => !archivedAt)}
            selected={memberIds}
            onChange={form.setMemberIds}
            onOpenBot={(bot) =>
              router.push({ pathname: "/bot-profile", params: { botId: bot.id, name: bot.name } })
            }
            disabled={saving}
          />
          <SettingsGroup>
            <SettingsRow destructive title={t("Delete group")} onPress={() => remove(group)} />
          </SettingsGroup>
          <PageError>{form.error}</PageError>
          <PageButton
            label={saving ? t("Saving…") : t("Save")}
            disabled={!isValid || saving}
            onPress={() => void form.save()}
          />
        </>
      )}
    </SettingsPage>
  );
}

const crewOf = (group: Group) => group.members.map(({ botId }) => botId);

function useGroupForm(group: Group | undefined, readAgain: () => Promise<void>) {
  const visit = useVisit();
  /** What the user has changed, perhaps before the group was there. */
  const [typed, setName] = useState<string>();
  /** `before` are those among whom the user began to pick. */
  const [picked, setPicked] = useState<{ before: string[]; ids: string[] }>();
  const crew = group ? crewOf(group) : [];
  const name = typed ?? group?.name ?? "";
  const memberIds = picked?.ids ?? crew;
  const { busy: saving, error, run } = useAction();
  const changes = {
    ...(name.trim() !== (group?.name ?? "") && { name: name.trim() }),
    ...(memberIds.join() !== crew.join() && { botIds: memberIds, expectedBotIds: picked?.before }),
  };
  const hasChanges = Object.keys(changes).length > 0;
  const leave = useLeaveQuestion(hasChanges);

  const save = () =>
    run(async () => {
      if (!group) return;
      const isHere = visit();
      if (hasChanges) {
        await rpc("groups/update", { groupId: group.id, ...changes }).catch(async (failure) => {
          // Another device has changed the members, who are then picked anew.
          if (errorStatus(failure) === 409) {
            await readAgain();
            setPicked(undefined);
          }
          throw failure;
        });
      }
      if (isHere()) leave();
    }, t("Could not save group"));
  return {
    name,
    setName,
    memberIds,
    setMemberIds: (ids: string[]) => setPicked({ before: picked?.before ?? crew, ids }),
    error,
    saving,
    save,
  };
}
