import { useLocalSearchParams } from "expo-router";
import { useMemo } from "react";
import { settingsRpc, settingsTarget } from "./settingsTarget";

/** The target that the route names, with the one way to reach it. Both stay while the route does. */
export function useSettingsTarget() {
  const { spaceId } = useLocalSearchParams<{ spaceId?: string }>();
  return useMemo(() => {
    const target = settingsTarget(spaceId);
    return { target, rpc: settingsRpc(target) };
  }, [spaceId]);
}
