import type { ReactNode } from "react";
import type { Bot } from "@/contract/bots/bots";
import type { Group } from "@/contract/bots/groups";
import { useI18n } from "@/i18n/useI18n";
import { NativeSymbol } from "@/ui/controls/NativeSymbol";
import { RowMenu } from "@/ui/controls/RowMenu";
import { SettingsGroup, SettingsRow } from "@/ui/controls/SettingsGroup";
import { SettingsMenuRow } from "@/ui/controls/SettingsMenuRow";
import { SettingsPage } from "@/ui/layout/SettingsPage";
import { useMobileTokens } from "@/ui/theme/useTheme";

interface ListProps {
  bots: readonly Bot[];
  groups: readonly Group[];
  pending: boolean;
  onOpen: (bot: Bot) => void;
  onRestore: (bot: Bot) => void;
  onDelete: (bot: Bot) => void;
  onRestoreGroup: (group: Group) => void;
  /** Stands at the end. */
  children: ReactNode;
}

/** A tap opens a bot, a long press tells what can be done with it. A group can only come back. */
export function ArchivedBotList(props: ListProps) {
  const { bots, groups, pending, onOpen } = props;
  const { t } = useI18n();
  const { mutedForeground } = useMobileTokens();
  const disabled = { disabled: pending };
  const restore = { id: "restore", title: t("Restore"), attributes: disabled };
  const remove = {
    id: "delete",
    title: t("Delete"),
    attributes: { ...disabled, destructive: true },
  };
  return (
    <SettingsPage>
      <SettingsGroup>
        {bots.map((bot) => (
          <RowMenu
            key={bot.id}
            actions={[restore, remove]}
            onAction={(id) => (id === "delete" ? props.onDelete(bot) : props.onRestore(bot))}
          >
            {(row) => (
              <SettingsRow
                {...row}
                title={bot.name}
                chevron="right"
                disabled={pending}
                onPress={() => onOpen(bot)}
              />
            )}
          </RowMenu>
        ))}
        {groups.map((group) => (
          <SettingsMenuRow
            key={group.id}
            title={group.name}
            accessibilityLabel={`${group.name}, ${t("Group")}`}
            leading={<NativeSymbol android="people-outline" size={20} color={mutedForeground} />}
            actions={[restore]}
            onAction={() => props.onRestoreGroup(group)}
          />
        ))}
      </SettingsGroup>
      {props.children}
    </SettingsPage>
  );
}
