/** How many alerts about each child its parent should read now. */
import { isPressing } from "@/shared/kids/alerts";
import { accountRpcQuery } from "./cache/queryCache";
import { useLoaded } from "./screen/useLoaded";
import { useReturnToApp } from "./screen/useReturnToApp";

/** Without a child's id, of all of them. */
export type CountAlerts = (profileId?: string) => number;

export function useNewAlerts(enabled = true): CountAlerts {
  const query = accountRpcQuery("kids/alerts/list", { unackedOnly: true });
  const { data, reload } = useLoaded({ ...query, enabled });
  useReturnToApp(() => {
    if (enabled) void reload();
  });
  const pressing = data?.items.filter(isPressing) ?? [];
  return (profileId) =>
    pressing.filter((alert) => !profileId || alert.profileId === profileId).length;
}
