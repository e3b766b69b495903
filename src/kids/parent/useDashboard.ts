/** One child as its parent sees it: rules, week, alerts, reports. */
import { useRef, useState } from "react";
import { accountQuery } from "@/client/cache/queryCache";
import { useLoaded } from "@/client/screen/useLoaded";
import { useOneAtATime } from "@/client/screen/useOneAtATime";
import { useReturnToApp } from "@/client/screen/useReturnToApp";
import type { ChildControls, ChildControlsPatch } from "@/contract/kids/controls";
import { KIDS_CONFLICT_CODE } from "@/contract/kids/kidsValues";
import { kidsErrorCode } from "@/shared/kids/kidsApi";
import { kidsCopy } from "@/shared/kids/kidsCopy";
import { createTaskQueue } from "@/shared/state/taskQueue";
import { kidsApi } from "../kidsApi";
import type { ArrivedCode } from "./PairingCode";

export type Dashboard = ReturnType<typeof useDashboard>;
export type DashboardData = Awaited<ReturnType<typeof readDashboard>>;

export interface TabProps {
  dashboard: Dashboard;
  data: DashboardData;
  kept: Kept;
  keep: (change: Kept) => void;
  /** Scrolls the page, once what is new on it has been drawn. */
  scrollToEnd: (afterMs: number) => void;
}

/** What outlasts a look at another tab, but not the visit to this child. */
export interface Kept {
  pairing?: ArrivedCode;
  isRemoving?: boolean;
  /** The child's name, typed to remove it. */
  typedName?: string;
}

async function readDashboard(profileId: string) {
  const [summary, controls, activity, alerts, reports] = await Promise.all([
    kidsApi.summary(),
    kidsApi.controls.get({ profileId }),
    kidsApi.activity.list({ profileId }),
    kidsApi.alerts.list({ profileId, unackedOnly: false }),
    kidsApi.report.list({ profileId }),
  ]);
  const profile = summary.profiles.find(({ id }) => id === profileId);
  if (!profile) throw new Error("This child is gone");
  return { profile, controls, activity, alerts: alerts.items, report: reports.items[0] };
}

/** A change is worked out from the newest rules, because others may be on their way. */
export type ControlsChange = (held: ChildControls) => ChildControlsPatch;

export function useDashboard(profileId: string) {
  const query = accountQuery(`kids/dashboard/${profileId}`, () => readDashboard(profileId));
  const loaded = useLoaded(query);
  const { show, change } = loaded;
  // "No alerts" must not be what a parent reads of yesterday, on a page left open or opened anew.
  useReturnToApp(() => void loaded.reload());
  const data = loaded.isFresh ? loaded.data : undefined;
  const [error, setError] = useState<string>();
  /** The rules from which a change was refused. A load that succeeds brings newer ones. */
  const [staleVersion, setStaleVersion] = useState<number>();
  const { busy, run } = useOneAtATime();
  const [enqueue] = useState(createTaskQueue);
  const newest = useRef<ChildControls>(undefined);
  newest.current = data?.controls;

  const act = (action: () => Promise<unknown>) =>
    run(async () => {
      setError(undefined);
      try {
        await change(action);
      } catch {
        setError(kidsCopy.states.error);
      }
    });
  const changeControls = (patchOf: ControlsChange) => {
    setError(undefined);
    return enqueue(async () => {
      const held = newest.current;
      if (!held) return;
      try {
        const input = { profileId, expectedVersion: held.version, patch: patchOf(held) };
        const controls = await kidsApi.controls.update(input);
        newest.current = controls;
        show((shown) => ({ ...shown, controls }));
      } catch (failure) {
        if (kidsErrorCode(failure) === KIDS_CONFLICT_CODE) setStaleVersion(held.version);
        else setError(kidsCopy.controls.saveError);
      }
    });
  };
  return {
    ...loaded,
    data,
    failure: error,
    setFailure: setError,
    isStale: staleVersion !== undefined && staleVersion === data?.controls.version,
    busy,
    act,
    changeControls,
  };
}
