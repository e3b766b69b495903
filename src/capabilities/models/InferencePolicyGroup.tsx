/** Where the data of bots may be worked on. A space can depart from the account. */
import { useEffect, useState } from "react";
import { alertFailure } from "@/client/errors/alertFailure";
import { rpc } from "@/client/rpc/rpc";
import { useOneAtATime } from "@/client/useOneAtATime";
import type { InferencePolicyView } from "@/contract/models/routingPolicy";
import { useI18n } from "@/i18n/useI18n";
import { SettingsGroup, SettingsSwitch } from "@/ui/controls/SettingsGroup";
import { type SettingsTarget, settingsRpc } from "../settingsTarget";

const BRAZIL = "br";

/** Take the target from `useSettingsTarget`: another one loads anew. */
export function InferencePolicyGroup({ target }: { target: SettingsTarget }) {
  const { t } = useI18n();
  const { view, setView } = usePolicy(target);
  const { busy, run } = useOneAtATime();
  if (!view?.canManage) return null;

  const { routes, tiers, pins, residency } = view.own ?? view.effective;
  const isInBrazil = residency?.region === BRAZIL;
  const isOutsideAllowed = residency?.allowCrossBorder === true;
  const save = (region: string | null, allowCrossBorder: boolean) =>
    void run(async () => {
      try {
        const { scope } = target;
        const policy = { residency: region, allowCrossBorder, routes, tiers, pins };
        setView(await settingsRpc(target)("models/setInferencePolicy", { scope, ...policy }));
      } catch (failure) {
        alertFailure(t("Could not save"), failure);
      }
    });
  return (
    <SettingsGroup label={t("Data location")}>
      <SettingsSwitch
        label={t("Keep data in Brazil")}
        value={isInBrazil}
        disabled={busy}
        onChange={(isOn) => save(isOn ? BRAZIL : null, isOn && isOutsideAllowed)}
      />
      {isInBrazil && (
        <SettingsSwitch
          label={t("Allow outside Brazil")}
          value={isOutsideAllowed}
          disabled={busy}
          onChange={(isOn) => save(BRAZIL, isOn)}
        />
      )}
    </SettingsGroup>
  );
}

/** What can't be read stays hidden, and so does a choice for a space that is the only one. */
function usePolicy(target: SettingsTarget) {
  const [view, setView] = useState<InferencePolicyView>();
  useEffect(() => {
    let isWanted = true;
    setView(undefined);
    const { scope } = target;
    const isOffered = async () =>
      scope === "account" || (await rpc("spaces/list")).spaces.length > 1;
    const read = settingsRpc(target)("models/inferencePolicy", { scope });
    Promise.all([read, isOffered()]).then(
      ([policy, isShown]) => isWanted && isShown && setView(policy),
      () => {},
    );
    return () => {
      isWanted = false;
    };
  }, [target]);
  return { view, setView };
}
