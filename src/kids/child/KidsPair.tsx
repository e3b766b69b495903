/** Turns the code of a parent into a child's session on this device. */
import { useLocalSearchParams } from "expo-router";
import { useEffect, useRef, useState } from "react";
import { StyleSheet, Text, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { kidsErrorCode } from "@/shared/kids/kidsApi";
import { kidsCopy } from "@/shared/kids/kidsCopy";
import { Mascot } from "@/ui/brand/Mascot";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { goBack } from "@/ui/navigation/goBack";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { enterChildMode } from "../childMode";
import { childMe, kidsApi } from "../kidsApi";
import { PinEntry } from "../PinEntry";

const EXPIRED = "pairing_expired";
const copy = kidsCopy.pairing;

export function KidsPair() {
  const { code } = useLocalSearchParams<{ code?: string }>();
  const { background, foreground } = useMobileTokens();
  const { top } = useSafeAreaInsets();
  const [error, setError] = useState<string>();
  const isOpen = useRef(true);
  const redeem = useRef(async (typed: string) => {
    try {
      const session = await kidsApi.pairing.redeem({ code: typed });
      const { profile } = await childMe(session.token);
      await enterChildMode({ session, profile, isPaired: true }, () => isOpen.current);
    } catch (failure) {
      setError(kidsErrorCode(failure) === EXPIRED ? copy.old : pairingError(failure));
    }
  }).current;
  useEffect(() => {
    isOpen.current = true;
    return () => {
      isOpen.current = false;
    };
  }, []);
  // A link brings the code along. Each is tried once.
  useEffect(() => {
    if (typeof code === "string" && /^\d{6}$/.test(code)) void redeem(code);
  }, [code, redeem]);
  return (
    <View style={[styles.page, { backgroundColor: background, paddingTop: top + 24 }]}>
      <Mascot size={150} />
      <Text accessibilityRole="header" style={[styles.title, { color: foreground }]}>
        {copy.enter}
      </Text>
      <PinEntry label={copy.enter} error={error} onComplete={(typed) => void redeem(typed)} />
      <NativeActionButton
        label={kidsCopy.add.cancel}
        prominence="plain"
        fill={false}
        style={styles.cancel}
        onPress={goBack}
      />
    </View>
  );
}

/** Without an answer nobody knows whether the code was right. */
const pairingError = (failure: unknown) =>
  typeof (failure as { status?: unknown } | null)?.status === "number"
    ? copy.invalid
    : kidsCopy.states.error;

const styles = StyleSheet.create({
  page: { flex: 1, alignItems: "center", justifyContent: "center", gap: 16, padding: 24 },
  title: { fontSize: 24, lineHeight: 31, fontWeight: "600", textAlign: "center" },
  cancel: { alignSelf: "center" },
});
