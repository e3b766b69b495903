import { useState } from "react";
import { Modal, StyleSheet, Text, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useIsOpen } from "@/client/screen/useIsOpen";
import { kidsCopy } from "@/shared/kids/kidsCopy";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { checkFamilyPin, pinText } from "../familyPin";
import { PinEntry } from "../PinEntry";
import { NewPin } from "../parent/NewPinForm";

interface Props {
  /** Whose password makes a new PIN. */
  isSignedIn: boolean;
  onClose: () => void;
  onRight: () => void;
}

/** An answer that comes after "Cancelar" changes nothing. */
export function ParentPinSheet({ isSignedIn, onClose, onRight }: Props) {
  const { background, foreground } = useMobileTokens();
  const { top } = useSafeAreaInsets();
  const [error, setError] = useState<string>();
  const [hasForgotten, setForgotten] = useState(false);
  const isOpen = useIsOpen();
  const check = async (pin: string) => {
    const answer = await checkFamilyPin(pin);
    if (!isOpen()) return;
    if (answer === "right") onRight();
    else setError(pinText(answer));
  };
  return (
    <Modal animationType="slide" presentationStyle="pageSheet" onRequestClose={onClose}>
      <View
        accessibilityViewIsModal
        style={[styles.sheet, { backgroundColor: background, paddingTop: top + 48 }]}
      >
        <Text accessibilityRole="header" style={[styles.title, { color: foreground }]}>
          {hasForgotten ? kidsCopy.switch.forgot : kidsCopy.switch.enterPin}
        </Text>
        {hasForgotten ? (
          <NewPin isLocked onDone={() => setForgotten(false)} />
        ) : (
          <PinEntry error={error} onComplete={(pin) => void check(pin)} />
        )}
        {isSignedIn && !hasForgotten && (
          <NativeActionButton
            label={kidsCopy.switch.forgot}
            prominence="plain"
            fill={false}
            style={styles.quiet}
            onPress={() => {
              setError(undefined);
              setForgotten(true);
            }}
          />
        )}
        <NativeActionButton
          label={kidsCopy.add.cancel}
          prominence="plain"
          fill={false}
          style={styles.quiet}
          onPress={onClose}
        />
      </View>
    </Modal>
  );
}

const styles = StyleSheet.create({
  sheet: { flex: 1, alignItems: "center", gap: 12, paddingHorizontal: 24 },
  title: { fontSize: 22, lineHeight: 28, fontWeight: "600", textAlign: "center" },
  quiet: { alignSelf: "center" },
});
