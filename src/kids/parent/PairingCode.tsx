/** A code, typed or scanned, that brings the child's session onto another device. */
import { lazy, Suspense, useEffect, useState } from "react";
import { StyleSheet, Text, View } from "react-native";
import { kidsCopy } from "@/shared/kids/kidsCopy";
import { SettingsGroup } from "@/ui/controls/SettingsGroup";
import { native, useMobileTokens } from "@/ui/theme/useTheme";

const copy = kidsCopy.pairing;
const VALID_S = 5 * 60;

/** A code's time counts from here: the clocks of device and service may lie further apart. */
export interface ArrivedCode {
  code: string;
  arrivedAt: number;
}

const KidsQr = lazy(async () => {
  const { KidsQr: square } = await import("./KidsQr");
  return { default: square };
});

export function PairingCode({ code, arrivedAt }: ArrivedCode) {
  const { foreground } = useMobileTokens();
  const left = useSecondsLeft(arrivedAt);
  const time = `${Math.floor(left / 60)}:${String(left % 60).padStart(2, "0")}`;
  return (
    <SettingsGroup>
      <View style={styles.pairing}>
        <Text
          accessibilityLabel={`${copy.codeLabel} ${[...code].join(" ")}`}
          style={[styles.code, { color: foreground }]}
        >
          {code}
        </Text>
        {left > 0 && (
          <Suspense fallback={<View style={styles.square} />}>
            <KidsQr value={`tuvi://kids/pair?code=${code}`} label={copy.qrLabel} />
          </Suspense>
        )}
        <Text style={[styles.note, { color: native.secondaryLabel }]}>
          {left > 0 ? `${copy.validFor} ${time}` : copy.expired}
        </Text>
      </View>
    </SettingsGroup>
  );
}

function useSecondsLeft(arrivedAt: number): number {
  const [now, setNow] = useState(Date.now);
  useEffect(() => {
    const timer = setInterval(() => setNow(Date.now()), 1000);
    return () => clearInterval(timer);
  }, []);
  return Math.max(0, Math.floor(VALID_S - (now - arrivedAt) / 1000));
}

const styles = StyleSheet.create({
  pairing: { alignItems: "center", gap: 12, padding: 20 },
  square: { height: 168 },
  // The space after the last digit counts, too.
  code: {
    paddingLeft: 8,
    fontSize: 34,
    fontWeight: "700",
    letterSpacing: 8,
    fontVariant: ["tabular-nums"],
  },
  note: { fontSize: 14, lineHeight: 20, textAlign: "center", fontVariant: ["tabular-nums"] },
});
