/**
 * The ways to the other settings, in this order: sessions, artifacts, models and voice (on a server
 * of one's own), approvals and their rules, vault, children, wallet, integrations, skills,
 * messaging, AI data sharing.
 */
import { router } from "expo-router";
import { ApprovalModeRow, ApprovalRulesRow } from "@/capabilities/approvals/ApprovalRows";
import { useApprovalSettings } from "@/capabilities/approvals/useApprovalSettings";
import { ACCOUNT_SETTINGS } from "@/capabilities/settingsTarget";
import { useNewAlerts } from "@/client/kidsAlerts";
import { kidsUiEnabled } from "@/client/kidsEntry";
import { useModelSettingsVisible } from "@/client/server/hostedService";
import { useI18n } from "@/i18n/useI18n";
import { kidsCopy } from "@/shared/kids/kidsCopy";
import { LateRows, SettingsGroup } from "@/ui/controls/SettingsGroup";
import { HubLink } from "./HubLink";

interface Props {
  hasWallet: boolean;
  /** The user is signing out or deleting the account. Only the sessions can't disturb that. */
  disabled: boolean;
}

export function LinksGroup({ hasWallet, disabled }: Props) {
  const { t } = useI18n();
  const approvals = useApprovalSettings(ACCOUNT_SETTINGS);
  const { ruleCount } = approvals;
  const showsModels = useModelSettingsVisible();
  const alerts = useNewAlerts(kidsUiEnabled)();
  const openRules = () => router.push("/approvals");
  return (
    <SettingsGroup>
      <HubLink title={t("Sessions")} href="/sessions" />
      <HubLink title={t("Artifacts")} href="/artifacts" disabled={disabled} />
      <LateRows>
        {showsModels && <HubLink title={t("Models")} href="/models" disabled={disabled} />}
        {showsModels && <HubLink title={t("Voice")} href="/voice" disabled={disabled} />}
      </LateRows>
      <ApprovalModeRow approvals={approvals} disabled={disabled} />
      <LateRows>
        {ruleCount > 0 && (
          <ApprovalRulesRow count={ruleCount} disabled={disabled} onPress={openRules} />
        )}
      </LateRows>
      <HubLink title={t("Vault")} href="/vault" disabled={disabled} />
      <LateRows>
        {kidsUiEnabled && (
          <HubLink
            title={kidsCopy.entry.section}
            news={{ count: alerts, label: kidsCopy.entry.newAlerts(alerts) }}
            href="/kids"
            disabled={disabled}
          />
        )}
        {hasWallet && <HubLink title={t("Wallet")} href="/wallet" disabled={disabled} />}
      </LateRows>
      <HubLink title={t("Integrations")} href="/integrations" disabled={disabled} />
      <HubLink title={t("Skills")} href="/skills" disabled={disabled} />
      <HubLink title={t("Messaging")} href="/messaging" disabled={disabled} />
      <HubLink title={t("AI data sharing")} href="/ai-data-sharing" disabled={disabled} />
    </SettingsGroup>
  );
}
