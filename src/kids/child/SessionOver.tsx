/** Tells a child whose session is over how it goes on. */
import { router } from "expo-router";
import { StyleSheet, Text, View } from "react-native";
import { explicitSignInRoute } from "@/account/signIn/signInRoute";
import { kidsCopy } from "@/shared/kids/kidsCopy";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";
import { leaveChildMode } from "../childMode";
import { PinEntry } from "../PinEntry";
import type { ChildLook } from "./childLook";
import { usePairing } from "./usePairing";

const copy = kidsCopy.over;

interface Props {
  look: ChildLook;
  /** Then no code helps: one of another family would bring a PIN that leads into this account. */
  isSignedIn: boolean;
}

export function SessionOver({ look, isSignedIn }: Props) {
  const { foreground, mutedForeground, border, popover } = useMobileTokens();
  return (
    <View style={[styles.card, { borderColor: border, backgroundColor: popover }]}>
      <Text style={[look.words, styles.middle, { color: foreground }]}>
        {isSignedIn ? copy.needsParent : copy.needsCode}
      </Text>
      {!isSignedIn && (
        <>
          <Text style={[typeScale.secondary, styles.middle, { color: mutedForeground }]}>
            {kidsCopy.pairing.fromParent}
          </Text>
          <CodeField />
          <NativeActionButton
            label={copy.signIn}
            prominence="plain"
            fill={false}
            style={styles.signIn}
            onPress={() => {
              leaveChildMode();
              router.replace(explicitSignInRoute);
            }}
          />
        </>
      )}
    </View>
  );
}

function CodeField() {
  const { error, pair } = usePairing();
  return (
    <PinEntry
      autoFocus={false}
      label={kidsCopy.pairing.enter}
      error={error}
      onComplete={(code) => void pair(code)}
    />
  );
}

const styles = StyleSheet.create({
  card: {
    alignSelf: "stretch",
    alignItems: "center",
    gap: 8,
    borderWidth: 1,
    borderRadius: 22,
    padding: 16,
  },
  middle: { textAlign: "center" },
  signIn: { alignSelf: "center" },
});
