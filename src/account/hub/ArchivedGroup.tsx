import { useFocusEffect } from "expo-router";
import { useCallback, useState } from "react";
import { archivedChatCounts, loadArchivedChats } from "@/client/chats/archivedChats";
import { useI18n } from "@/i18n/useI18n";
import { SettingsGroup } from "@/ui/controls/SettingsGroup";
import { HubLink } from "./HubLink";

export function ArchivedGroup() {
  const { t } = useI18n();
  const total = useArchivedTotal();
  return (
    <SettingsGroup>
      {total > 0 && <HubLink title={t("Archived")} value={String(total)} href="/archived-bots" />}
    </SettingsGroup>
  );
}

function useArchivedTotal(): number {
  const [counts, setCounts] = useState({ bots: 0, groups: 0 });
  useFocusEffect(
    useCallback(() => {
      let isFocused = true;
      loadArchivedChats().then((result) => {
        if (isFocused) setCounts((before) => archivedChatCounts(before, result));
      });
      return () => {
        isFocused = false;
      };
    }, []),
  );
  return counts.bots + counts.groups;
}
