/** The rows that lead to the approvals, for the settings of the account and of a space. */
import { useI18n } from "@/i18n/useI18n";
import type { ApprovalMode } from "@/shared/approvals/actionGate";
import { SettingsRow, UNKNOWN_TEXT } from "@/ui/controls/SettingsGroup";
import { SettingsMenuRow } from "@/ui/controls/SettingsMenuRow";
import { APPROVAL_MODE_LABELS, offeredModes } from "./approvalModes";
import type { ApprovalSettings } from "./useApprovalSettings";

interface ModeProps {
  approvals: ApprovalSettings;
  disabled?: boolean;
}

export function ApprovalModeRow({ approvals, disabled = false }: ModeProps) {
  const { t } = useI18n();
  const { settings, loadError, pending, setMode, retry } = approvals;
  const title = t("Approvals");
  if (loadError) {
    return (
      <SettingsRow
        title={title}
        detail={loadError}
        value={t("Retry")}
        disabled={disabled}
        onPress={retry}
      />
    );
  }
  const value = settings ? t(APPROVAL_MODE_LABELS[settings.mode]) : UNKNOWN_TEXT;
  const lacksChecker = settings?.mode === "auto" && !settings.checkerAvailable;
  const hint = lacksChecker ? t("Add a model in Settings to use this.") : undefined;
  const modes = settings ? offeredModes(settings) : [];
  return (
    <SettingsMenuRow
      title={title}
      detail={hint}
      value={value}
      accessibilityLabel={title}
      accessibilityHint={hint}
      accessibilityValue={{ text: value }}
      disabled={disabled || pending || !settings}
      dimmed={pending}
      actions={modes.map((mode) => ({
        id: mode,
        title: t(APPROVAL_MODE_LABELS[mode]),
        state: mode === settings?.mode ? "on" : "off",
      }))}
      onAction={(mode) => void setMode(mode as ApprovalMode)}
    />
  );
}

interface RulesProps {
  count: number;
  disabled?: boolean;
  onPress: () => void;
}

export function ApprovalRulesRow({ count, disabled = false, onPress }: RulesProps) {
  const { t } = useI18n();
  return (
    <SettingsRow
      title={t("Rules")}
      value={String(count)}
      chevron="right"
      disabled={disabled}
      onPress={onPress}
    />
  );
}
