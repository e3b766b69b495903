/** Tells a child whose session is over how it goes on. */
import { router } from "expo-router";
import { StyleSheet, Text, View } from "react-native";
import { kidsCopy } from "@/shared/kids/kidsCopy";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { leaveChildMode } from "../childMode";
import type { ChildLook } from "./childLook";

const copy = kidsCopy.over;

interface Props {
  look: ChildLook;
  /** If so, no code helps: another family's would bring a PIN that leads into this account. */
  isSignedIn: boolean;
}

export function SessionOver({ look, isSignedIn }: Props) {
  const { foreground, border, popover } = useMobileTokens();
  return (
    <View style={[styles.card, { borderColor: border, backgroundColor: popover }]}>
      <Text style={[look.words, styles.middle, { color: foreground }]}>
        {isSignedIn ? copy.needsParent : copy.needsCode}
      </Text>
      {!isSignedIn && (
        <NativeActionButton
          label={kidsCopy.pairing.childEntry}
          fill={false}
          style={styles.code}
          onPress={() => {
            leaveChildMode();
            // Where the account was signed out meanwhile, the frame would lead to the sign-in.
            router.replace("/kids-pair");
          }}
        />
      )}
    </View>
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
  code: { alignSelf: "center" },
});
