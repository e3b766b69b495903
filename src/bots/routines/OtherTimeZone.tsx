/** For whoever has moved: routines go on by the hours of the place where they were made. */
import { useMemo } from "react";
import { differentTimeZone } from "@/client/adoptTimeZone";
import { rpc } from "@/client/rpc/rpc";
import { useAction } from "@/client/screen/useAction";
import { captureApiRequestContext } from "@/client/server/requestContext";
import type { Routine } from "@/contract/bots/routines";
import { useI18n } from "@/i18n/useI18n";
import { SettingsGroup, SettingsRow } from "@/ui/controls/SettingsGroup";
import { PageError } from "@/ui/layout/PageMessages";
import { scheduleZone } from "./routineTexts";

/** A phone takes long over a time zone, and most routines share one. */
function routinesElsewhere(routines: readonly Routine[]) {
  const own = routines.filter(({ editable }) => editable !== false);
  const zones = [...new Set(own.map(scheduleZone))];
  const others = new Set(zones.filter((zone) => differentTimeZone(zone)));
  return own.filter((routine) => others.has(scheduleZone(routine)));
}

export function OtherTimeZone({ routines }: { routines: readonly Routine[] }) {
  const { t } = useI18n();
  const { busy, error, run } = useAction();
  const elsewhere = useMemo(() => routinesElsewhere(routines), [routines]);
  const timezone = differentTimeZone(elsewhere[0]?.timezone);
  if (!timezone) return <PageError>{error}</PageError>;
  const adopt = async () => {
    const requestContext = await captureApiRequestContext();
    // New ones begin with that of the account.
    await rpc("preferences/update", { timezone }, { requestContext });
    for (const { id: routineId } of elsewhere) {
      await rpc("routines/update", { routineId, timezone }, { requestContext });
    }
  };
  return (
    <>
      <SettingsGroup>
        <SettingsRow title={t("Some routines go by another time zone.")} />
        <SettingsRow
          tinted
          title={t("Use this device's")}
          disabled={busy}
          onPress={() => void run(adopt, t("Could not update routine"))}
        />
      </SettingsGroup>
      <PageError>{error}</PageError>
    </>
  );
}
