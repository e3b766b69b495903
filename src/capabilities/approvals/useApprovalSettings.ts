/** How far bots act unasked, and how many rules there are, for the account or for one space. */
import { useMemo } from "react";
import { alertFailure } from "@/client/errors/alertFailure";
import { together, useLoaded } from "@/client/screen/useLoaded";
import { useOneAtATime } from "@/client/screen/useOneAtATime";
import { useVisit } from "@/client/screen/useVisit";
import { useI18n } from "@/i18n/useI18n";
import type { ApprovalMode } from "@/shared/approvals/actionGate";
import { type SettingsTarget, settingsQuery, settingsRpc } from "../settingsTarget";

export type ApprovalSettings = ReturnType<typeof useApprovalSettings>;

/** Hold on to the target. Nothing is read while the settings are not `enabled`. */
export function useApprovalSettings(target: SettingsTarget, enabled = true) {
  const { t } = useI18n();
  const rpc = useMemo(() => settingsRpc(target), [target]);
  const query = settingsQuery(target);
  const { scope } = target;
  const settings = useLoaded({ ...query("autoReview/get", { scope }), enabled });
  const rules = useLoaded({ ...query("approvalRules/list", { scope }), enabled });
  const { data, error, reload } = together({ settings, rules });
  const { busy: pending, run } = useOneAtATime();
  const visit = useVisit();

  const setMode = (mode: ApprovalMode) =>
    run(async () => {
      if (mode === settings.data?.mode) return;
      const isHere = visit();
      try {
        await settings.save(
          (held) => ({ ...held, mode }),
          () => rpc("autoReview/set", { scope, mode }),
        );
      } catch (failure) {
        if (isHere()) alertFailure(t("Could not save that preference"), failure);
      }
    });
  const isKnown = enabled && data;
  return {
    settings: (isKnown && settings.data) || null,
    ruleCount: (isKnown && rules.data?.length) || 0,
    loadError: (enabled && error) || null,
    pending,
    setMode,
    retry: () => void reload(),
  };
}
