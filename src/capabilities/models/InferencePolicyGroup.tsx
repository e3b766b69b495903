/** Where the data of bots may be worked on. A space can depart from the account. */
import { rpcQuery } from "@/client/cache/queryCache";
import { alertFailure } from "@/client/errors/alertFailure";
import { useLoaded } from "@/client/screen/useLoaded";
import { useOneAtATime } from "@/client/screen/useOneAtATime";
import { useI18n } from "@/i18n/useI18n";
import { SettingsGroup, SettingsSwitch } from "@/ui/controls/SettingsGroup";
import { type SettingsTarget, settingsQuery, settingsRpc } from "../settingsTarget";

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
  const { scope } = target;
  const policy = useLoaded(settingsQuery(target)("models/inferencePolicy", { scope }));
  const spaces = useLoaded({ ...rpcQuery("spaces/list"), enabled: scope === "space" });
  const isOffered = scope === "account" || (spaces.data?.spaces.length ?? 0) > 1;
  return { view: isOffered ? policy.data : undefined, setView: policy.show };
}
