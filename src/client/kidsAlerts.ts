/** How many alerts about each child its parent has not marked as read. */
import { accountRpcQuery } from "./cache/queryCache";
import { useLoaded } from "./screen/useLoaded";
import { useReturnToApp } from "./screen/useReturnToApp";

/** Without a child's id, it counts those of all children. */
export type CountAlerts = (profileId?: string) => number;

export function useNewAlerts(enabled = true): CountAlerts {
  const query = accountRpcQuery("kids/alerts/list", { unackedOnly: true });
  const { data, reload } = useLoaded({ ...query, enabled });
  useReturnToApp(() => {
    if (enabled) void reload();
  });
  const unread = data?.items ?? [];
  return (id) => unread.filter(({ profileId }) => !id || profileId === id).length;
}
