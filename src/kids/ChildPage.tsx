/**
 * Stands around each screen that a child may have before it. Whom to call is always in sight: at night,
 * without a network, above the keyboard, and where the tutor has gone.
 */
import { type ReactNode, useState } from "react";
import { type ColorValue, StyleSheet, Text, View } from "react-native";
import { KeyboardAvoidingView } from "react-native-keyboard-controller";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { kidsCopy } from "@/shared/kids/kidsCopy";
import { AlertView } from "@/ui/controls/AlertView";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";
import { HelpLines } from "./HelpLines";
import { useHideWhenAway } from "./useHideWhenAway";

interface Props {
  header?: ReactNode;
  tint?: ColorValue | undefined;
  children: ReactNode;
}

export function ChildPage({ header, tint, children }: Props) {
  const { background, mutedForeground } = useMobileTokens();
  const { top, left, right } = useSafeAreaInsets();
  const [isOpen, setOpen] = useState(false);
  useHideWhenAway(isOpen, () => setOpen(false));
  return (
    <View style={[styles.fill, { backgroundColor: background }]}>
      <KeyboardAvoidingView
        behavior="padding"
        style={[
          styles.fill,
          { backgroundColor: tint, paddingTop: top, paddingLeft: left, paddingRight: right },
        ]}
      >
        <View style={styles.top}>
          {header && <View style={styles.header}>{header}</View>}
          <NativeActionButton
            label={kidsCopy.help.open}
            prominence="quiet"
            fill={false}
            style={styles.line}
            onPress={() => setOpen(!isOpen)}
          />
        </View>
        {isOpen && (
          <AlertView style={styles.help}>
            <Text style={[typeScale.secondary, styles.middle, { color: mutedForeground }]}>
              {kidsCopy.help.lines}
            </Text>
            <HelpLines style={styles.numbers} />
          </AlertView>
        )}
        {children}
      </KeyboardAvoidingView>
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  // Beside the header where there is room, and below it on a phone.
  top: {
    flexDirection: "row",
    flexWrap: "wrap",
    alignItems: "center",
    justifyContent: "center",
    columnGap: 16,
    paddingHorizontal: 16,
  },
  header: { flexGrow: 1, flexBasis: 320 },
  line: { alignSelf: "center", minHeight: 44 },
  help: { alignItems: "center", gap: 12, paddingHorizontal: 16, paddingBottom: 12 },
  middle: { textAlign: "center" },
  numbers: { justifyContent: "center" },
});
