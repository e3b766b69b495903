/** A code, typed or scanned, that brings the child's session onto another device. */
import { useEffect, useState } from "react";
import { StyleSheet, Text, View } from "react-native";
import { useOneAtATime } from "@/client/useOneAtATime";
import type { PairingCodeResult } from "@/contract/kids/profiles";
import { kidsCopy } from "@/shared/kids/kidsCopy";
import { SettingsGroup, SettingsRow } from "@/ui/controls/SettingsGroup";
import { native, useMobileTokens } from "@/ui/theme/useTheme";
import { kidsApi } from "../kidsApi";
import { KidsQr } from "./KidsQr";
import type { TabProps } from "./useDashboard";

const copy = kidsCopy.pairing;

export function PairingGroup({ dashboard, data: { profile } }: TabProps) {
  const [pairing, setPairing] = useState<PairingCodeResult>();
  const { busy, run } = useOneAtATime();
  const create = async () => {
    try {
      setPairing(await kidsApi.pairing.create({ profileId: profile.id }));
    } catch {
      dashboard.setFailure(kidsCopy.states.error);
    }
  };
  return (
    <SettingsGroup>
      <SettingsRow
        title={copy.open}
        chevron="right"
        disabled={busy}
        onPress={() => void run(create)}
      />
      {pairing && <PairingCode key={pairing.code} {...pairing} />}
    </SettingsGroup>
  );
}

function PairingCode({ code, expiresAt }: PairingCodeResult) {
  const { foreground } = useMobileTokens();
  const left = useSecondsLeft(expiresAt);
  const time = `${Math.floor(left / 60)}:${String(left % 60).padStart(2, "0")}`;
  return (
    <View style={styles.pairing}>
      <Text
        accessibilityLabel={`${copy.codeLabel} ${[...code].join(" ")}`}
        style={[styles.code, { color: foreground }]}
      >
        {code}
      </Text>
      {left > 0 && <KidsQr value={`tuvi://kids/pair?code=${code}`} label={copy.qrLabel} />}
      <Text style={[styles.note, { color: native.secondaryLabel }]}>
        {left > 0 ? `${copy.validFor} ${time}` : copy.expired}
      </Text>
    </View>
  );
}

function useSecondsLeft(expiresAt: string): number {
  const [now, setNow] = useState(Date.now);
  useEffect(() => {
    const timer = setInterval(() => setNow(Date.now()), 1000);
    return () => clearInterval(timer);
  }, []);
  return Math.max(0, Math.floor((Date.parse(expiresAt) - now) / 1000));
}

const styles = StyleSheet.create({
  pairing: { alignItems: "center", gap: 12, padding: 20 },
  code: { fontSize: 34, fontWeight: "700", letterSpacing: 8, fontVariant: ["tabular-nums"] },
  note: { fontSize: 14, lineHeight: 20, textAlign: "center", fontVariant: ["tabular-nums"] },
});
