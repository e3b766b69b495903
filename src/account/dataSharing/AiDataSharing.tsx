/** Which AI services get the user's data, and the way to take that back. */
import { openWebPage } from "@/client/openWebPage";
import type { AiConsentStatus } from "@/contract/account/aiConsent";
import {
  AI_DATA_DISCLOSURES,
  AI_PRIVACY_URL,
  type AiDataUse,
} from "@/contract/account/aiConsentValues";
import { useI18n } from "@/i18n/useI18n";
import {
  SettingsFooter,
  SettingsGroup,
  SettingsRow,
  SettingsSwitch,
} from "@/ui/controls/SettingsGroup";
import { LoadState } from "@/ui/layout/LoadState";
import { SettingsPage } from "@/ui/layout/SettingsPage";
import { confirm } from "@/ui/sheets/confirm";
import { aiDataSharingPlaceholder, aiPrivacyLinks, groupAiRecipients } from "./recipients";
import { useDataSharing } from "./useDataSharing";

const USE_LABELS: Record<AiDataUse, string> = {
  model: "AI models",
  voice: "Voice",
  memory: "Memory",
};

export function AiDataSharing() {
  const { t } = useI18n();
  const { loaded, busy, allow, revoke } = useDataSharing();
  const status = loaded.data;
  const placeholder = aiDataSharingPlaceholder(status, loaded.error !== undefined);
  const askWithdrawAll = () =>
    confirm(
      {
        title: t("Withdraw all permissions?"),
        message: t(
          "New mobile actions won't send data to these services. Runs already in progress and routines keep going until you stop them.",
        ),
        action: t("Withdraw"),
      },
      () => revoke(null),
    );
  return (
    <SettingsPage>
      <LoadState {...loaded} />
      {placeholder === "empty" && (
        <SettingsFooter>{t("No AI services configured.")}</SettingsFooter>
      )}
      {status &&
        groupAiRecipients(status.recipients).map(({ use, recipients }) => (
          <SettingsGroup key={use} label={t(USE_LABELS[use])} footer={t(AI_DATA_DISCLOSURES[use])}>
            {recipients.map((recipient) => (
              <SettingsSwitch
                key={recipient.key}
                label={recipient.name}
                detail={recipient.detail}
                accessibilityLabel={t("Allow {name} on mobile", { name: recipient.name })}
                value={recipient.allowed}
                disabled={busy}
                onChange={(isOn) => void (isOn ? allow(recipient) : revoke(recipient.key))}
              />
            ))}
          </SettingsGroup>
        ))}
      {status && <PrivacyPolicies status={status} />}
      {status && (
        <SettingsGroup>
          <SettingsRow
            destructive
            title={t("Withdraw all permissions")}
            dimmed={busy}
            disabled={busy}
            onPress={askWithdrawAll}
          />
        </SettingsGroup>
      )}
    </SettingsPage>
  );
}

function PrivacyPolicies({ status }: { status: AiConsentStatus }) {
  const { t } = useI18n();
  const own = { name: "Tuvi", url: status.privacyUrl ?? AI_PRIVACY_URL };
  return (
    <SettingsGroup label={t("Privacy policies")}>
      {[...aiPrivacyLinks(status.recipients), own].map(({ name, url }) => (
        <SettingsRow
          key={`${name} ${url}`}
          title={name}
          chevron="right"
          accessibilityRole="link"
          onPress={() => void openWebPage(url).catch(() => {})}
        />
      ))}
    </SettingsGroup>
  );
}
