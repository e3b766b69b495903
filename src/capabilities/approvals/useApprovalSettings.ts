/** How far bots act unasked, and how many rules there are, for the account or for one space. */
import { useMemo } from "react";
import { alertFailure } from "@/client/errors/alertFailure";
import { useLastLoaded } from "@/client/useLastShown";
import { useOneAtATime } from "@/client/useOneAtATime";
import { useVisit } from "@/client/useVisit";
import { useI18n } from "@/i18n/useI18n";
import type { ApprovalMode } from "@/shared/approvals/actionGate";
import { type SettingsTarget, settingsRpc } from "../settingsTarget";

export type ApprovalSettings = ReturnType<typeof useApprovalSettings>;

/** Hold on to the target. Nothing is read while the settings are not `enabled`. */
export function useApprovalSettings(target: SettingsTarget, enabled = true) {
  const { t } = useI18n();
  const rpc = useMemo(() => settingsRpc(target), [target]);
  const { scope } = target;
  const read = async () => {
    if (!enabled) return null;
    const [settings, rules] = await Promise.all([
      rpc("autoReview/get", { scope }),
      rpc("approvalRules/list", { scope }),
    ]);
    return { settings, ruleCount: rules.length };
  };
  const subject = enabled ? JSON.stringify(target) : "";
  const { data, error, reload, save, show } = useLastLoaded("approvals", read, undefined, subject);
  const { busy: pending, run } = useOneAtATime();
  const visit = useVisit();

  const setMode = (mode: ApprovalMode) =>
    run(async () => {
      if (!data || mode === data.settings.mode) return;
      const isHere = visit();
      let settings = { ...data.settings, mode };
      try {
        await save({ ...data, settings }, async () => {
          settings = await rpc("autoReview/set", { scope, mode });
        });
        show((held) => held && { ...held, settings });
      } catch (failure) {
        if (isHere()) alertFailure(t("Could not save that preference"), failure);
      }
    });
  return {
    settings: data?.settings ?? null,
    ruleCount: data?.ruleCount ?? 0,
    loadError: enabled ? (error ?? null) : null,
    pending,
    setMode,
    retry: () => void reload(),
  };
}
