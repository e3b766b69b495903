import { useState } from "react";
import { Modal, StyleSheet, Text, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useIsOpen } from "@/client/screen/useIsOpen";
import { kidsCopy } from "@/shared/kids/kidsCopy";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { checkFamilyPin, pinText } from "../familyPin";
import { PinEntry } from "../PinEntry";

interface Props {
  onClose: () => void;
  onRight: () => void;
}

/** An answer that comes after "Cancelar" changes nothing. */
export function ParentPinSheet({ onClose, onRight }: Props) {
  const { background, foreground } = useMobileTokens();
  const { top } = useSafeAreaInsets();
  const [error, setError] = useState<string>();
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
          {kidsCopy.switch.enterPin}
        </Text>
        <PinEntry error={error} onComplete={(pin) => void check(pin)} />
        <NativeActionButton
          label={kidsCopy.add.cancel}
          prominence="plain"
          fill={false}
          style={styles.cancel}
          onPress={onClose}
        />
      </View>
    </Modal>
  );
}

const styles = StyleSheet.create({
  sheet: { flex: 1, alignItems: "center", gap: 12, paddingHorizontal: 24 },
  title: { fontSize: 22, lineHeight: 28, fontWeight: "600", textAlign: "center" },
  cancel: { alignSelf: "center" },
});
