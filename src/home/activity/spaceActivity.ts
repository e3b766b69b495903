/** What the bots of the selected space are doing now, and what they did lately. */
import { rpc } from "@/client/rpc/rpc";
import type { RunActivityRow } from "@/contract/thread/runLists";

export interface SpaceActivity {
  active: readonly RunActivityRow[];
  recent: readonly RunActivityRow[];
}

export const NO_ACTIVITY: SpaceActivity = { active: [], recent: [] };

export async function fetchSpaceActivity(): Promise<SpaceActivity> {
  const [active, recent] = await Promise.all([
    rpc("runs/list", { filter: "active" }),
    rpc("runs/list", { filter: "recent" }),
  ]);
  return { active: active.runs, recent: recent.runs };
}
