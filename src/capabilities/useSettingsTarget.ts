import { useLocalSearchParams } from "expo-router";
import { useMemo } from "react";
import { settingsQuery, settingsRpc, settingsTarget } from "./settingsTarget";

/** The target that the route names, with the ways to read and to change it. They stay while the route does. */
export function useSettingsTarget() {
  const { spaceId } = useLocalSearchParams<{ spaceId?: string }>();
  return useMemo(() => {
    const target = settingsTarget(spaceId);
    return { target, query: settingsQuery(target), rpc: settingsRpc(target) };
  }, [spaceId]);
}
