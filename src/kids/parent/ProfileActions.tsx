/** Brings the child onto another device, or deletes it. */
import { useOneAtATime } from "@/client/screen/useOneAtATime";
import { kidsCopy } from "@/shared/kids/kidsCopy";
import { SettingsGroup, SettingsRow } from "@/ui/controls/SettingsGroup";
import { kidsApi } from "../kidsApi";
import { PairingCode } from "./PairingCode";
import { RemovalPanel } from "./RemovalPanel";
import type { TabProps } from "./useDashboard";

const DRAWN_MS = 50;

export function ProfileActions(props: TabProps) {
  const { dashboard, data, kept, keep, scrollToEnd } = props;
  const { pairing, isRemoving = false } = kept;
  const { busy, run } = useOneAtATime();
  const pair = async () => {
    try {
      const { code } = await kidsApi.pairing.create({ profileId: data.profile.id });
      keep({ pairing: { code, arrivedAt: Date.now() } });
      scrollToEnd(DRAWN_MS);
    } catch {
      dashboard.setFailure(kidsCopy.states.error);
    }
  };
  return (
    <>
      <SettingsGroup>
        <SettingsRow
          title={kidsCopy.pairing.open}
          chevron="right"
          disabled={busy}
          onPress={() => void run(pair)}
        />
        <SettingsRow
          destructive
          title={kidsCopy.dash.delete}
          aria-expanded={isRemoving}
          onPress={() => {
            keep({ isRemoving: !isRemoving });
            if (!isRemoving) scrollToEnd(DRAWN_MS);
          }}
        />
      </SettingsGroup>
      {isRemoving && <RemovalPanel {...props} />}
      {pairing && <PairingCode key={pairing.code} {...pairing} />}
    </>
  );
}
