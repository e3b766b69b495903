/** What the runs of a server of one's own have used. */
import { useModelSettingsVisible } from "@/client/server/hostedService";
import { useI18n } from "@/i18n/useI18n";
import { SettingsGroup, SettingsRow, UNKNOWN_TEXT } from "@/ui/controls/SettingsGroup";
import { callsText, costText, runsText, type UsageSummary } from "./usageTexts";

interface Props {
  usage: UsageSummary | undefined;
}

export function UsageRow({ usage }: Props) {
  const { t } = useI18n();
  return (
    <SettingsRow
      title={t("Usage")}
      detail={usage ? runsText(usage) : UNKNOWN_TEXT}
      value={usage ? costText(usage.costUsd) : UNKNOWN_TEXT}
    />
  );
}

/** Comes first for whoever asked for the usage. */
export function UsageGroups({ usage }: Props) {
  const isOwnServer = useModelSettingsVisible();
  return (
    <>
      <SettingsGroup>{isOwnServer && <UsageRow usage={usage} />}</SettingsGroup>
      <SettingsGroup>
        {usage?.models?.map((each) => (
          <SettingsRow
            key={`${each.provider}:${each.model}`}
            title={each.model}
            detail={`${each.provider}, ${callsText(each)}`}
            value={isOwnServer ? costText(each.costUsd) : undefined}
          />
        ))}
      </SettingsGroup>
    </>
  );
}
