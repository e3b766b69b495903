import type { ReactNode } from "react";
import type { Bot } from "@/contract/bots/bots";
import type { Group } from "@/contract/bots/groups";
import { useI18n } from "@/i18n/useI18n";
import { MenuView } from "@/ui/controls/MenuView";
import { NativeSymbol } from "@/ui/controls/NativeSymbol";
import { SettingsGroup, SettingsRow } from "@/ui/controls/SettingsGroup";
import { SettingsPage } from "@/ui/layout/SettingsPage";
import { useMobileTokens, useResolvedAppearance } from "@/ui/theme/useTheme";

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
  const colorScheme = useResolvedAppearance();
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
          <MenuView
            key={bot.id}
            isRow
            shouldOpenOnLongPress
            colorScheme={colorScheme}
            actions={[restore, remove]}
            onPressAction={({ nativeEvent }) =>
              nativeEvent.event === "delete" ? props.onDelete(bot) : props.onRestore(bot)
            }
          >
            <SettingsRow
              title={bot.name}
              chevron="right"
              disabled={pending}
              onPress={() => onOpen(bot)}
            />
          </MenuView>
        ))}
        {groups.map((group) => (
          <MenuView
            key={group.id}
            isRow
            colorScheme={colorScheme}
            actions={[restore]}
            onPressAction={() => props.onRestoreGroup(group)}
          >
            <SettingsRow
              title={group.name}
              accessibilityLabel={`${group.name}, ${t("Group")}`}
              leading={<NativeSymbol android="people-outline" size={20} color={mutedForeground} />}
            />
          </MenuView>
        ))}
      </SettingsGroup>
      {props.children}
    </SettingsPage>
  );
}
