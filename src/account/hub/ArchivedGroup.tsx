import { rpcQuery } from "@/client/cache/queryCache";
import { useLoaded } from "@/client/screen/useLoaded";
import { useI18n } from "@/i18n/useI18n";
import { SettingsGroup } from "@/ui/controls/SettingsGroup";
import { HubLink } from "./HubLink";

export function ArchivedGroup() {
  const { t } = useI18n();
  const { data: bots = [] } = useLoaded(rpcQuery("bots/listArchived"));
  const { data: groups = [] } = useLoaded(rpcQuery("groups/listArchived"));
  const total = bots.length + groups.length;
  return (
    <SettingsGroup>
      {total > 0 && <HubLink title={t("Archived")} value={String(total)} href="/archived-bots" />}
    </SettingsGroup>
  );
}
