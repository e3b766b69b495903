/** Turns the code of a parent into a child's session on this device. */
import { router } from "expo-router";
import { ScrollView, StyleSheet, Text } from "react-native";
import { explicitSignInRoute } from "@/account/signIn/signInRoute";
import { kidsCopy } from "@/shared/kids/kidsCopy";
import { Mascot } from "@/ui/brand/Mascot";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { goBack } from "@/ui/navigation/goBack";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";
import { ChildPage } from "../ChildPage";
import { PinEntry } from "../PinEntry";
import { useIsSignedIn } from "../useIsSignedIn";
import { usePairing } from "./usePairing";

const copy = kidsCopy.pairing;

export function KidsPair() {
  const { foreground, mutedForeground } = useMobileTokens();
  const { error, pair } = usePairing();
  const isSignedIn = useIsSignedIn();
  /** Where a child's own device begins. */
  const isFirst = !isSignedIn && !router.canGoBack();
  return (
    <ChildPage>
      <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.page}>
        <Mascot size={150} />
        <Text accessibilityRole="header" style={[styles.title, { color: foreground }]}>
          {copy.enter}
        </Text>
        <Text style={[typeScale.secondary, styles.note, { color: mutedForeground }]}>
          {copy.fromParent}
        </Text>
        <PinEntry label={copy.enter} error={error} onComplete={(typed) => void pair(typed)} />
        <NativeActionButton
          label={isFirst ? kidsCopy.over.signIn : kidsCopy.add.cancel}
          prominence="plain"
          fill={false}
          style={styles.cancel}
          onPress={() => (isFirst ? router.replace(explicitSignInRoute) : goBack())}
        />
      </ScrollView>
    </ChildPage>
  );
}

const styles = StyleSheet.create({
  page: { flexGrow: 1, alignItems: "center", justifyContent: "center", gap: 16, padding: 24 },
  title: { fontSize: 24, lineHeight: 31, fontWeight: "600", textAlign: "center" },
  note: { textAlign: "center", maxWidth: 420 },
  cancel: { alignSelf: "center" },
});
