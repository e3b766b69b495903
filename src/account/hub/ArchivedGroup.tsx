import { useFocusEffect } from "expo-router";
import { useCallback } from "react";
import { archivedChatCounts, loadArchivedChats } from "@/client/chats/archivedChats";
import { useLastState } from "@/client/useLastShown";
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

const NONE = { bots: 0, groups: 0 };

function useArchivedTotal(): number {
  const [counts = NONE, setCounts] = useLastState<typeof NONE>("archived chats");
  useFocusEffect(
    useCallback(() => {
      let isFocused = true;
      loadArchivedChats().then((result) => {
        if (isFocused) setCounts((before = NONE) => archivedChatCounts(before, result));
      });
      return () => {
        isFocused = false;
      };
    }, [setCounts]),
  );
  return counts.bots + counts.groups;
}
