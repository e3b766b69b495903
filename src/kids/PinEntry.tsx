/** Six dots that fill as digits are typed. The digits go out at once and are forgotten. */
import { useRef, useState } from "react";
import { Pressable, StyleSheet, Text, TextInput, View } from "react-native";
import { keyboard } from "@/platform/keyboard";
import { kidsCopy } from "@/shared/kids/kidsCopy";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";

const LENGTH = 6;

interface Props {
  onComplete: (digits: string) => void;
  error?: string | undefined;
  autoFocus?: boolean;
  label?: string;
}

export function PinEntry(props: Props) {
  const { onComplete, error, autoFocus = true, label = kidsCopy.switch.enterPin } = props;
  const { foreground, destructive } = useMobileTokens();
  const input = useRef<TextInput>(null);
  const [digits, setDigits] = useState("");
  const type = (text: string) => {
    const typed = text.replace(/\D/g, "").slice(0, LENGTH);
    setDigits(typed.length === LENGTH ? "" : typed);
    if (typed.length === LENGTH) onComplete(typed);
  };
  return (
    <Pressable
      accessible={false}
      onPress={() => keyboard.openFor(input.current)}
      style={styles.entry}
    >
      <View
        accessible
        accessibilityRole="progressbar"
        accessibilityLabel={`${digits.length} de ${LENGTH}`}
        style={styles.dots}
      >
        {Array.from({ length: LENGTH }, (_, at) => (
          <View
            key={at}
            style={[
              styles.dot,
              { borderColor: foreground },
              at < digits.length && { backgroundColor: foreground },
            ]}
          />
        ))}
      </View>
      <Text
        accessibilityRole="alert"
        accessibilityLiveRegion="assertive"
        style={[typeScale.secondary, { color: destructive }]}
      >
        {error || " "}
      </Text>
      <TextInput
        ref={input}
        accessibilityLabel={label}
        autoFocus={autoFocus}
        value={digits}
        onChangeText={type}
        keyboardType="number-pad"
        textContentType="oneTimeCode"
        autoComplete="one-time-code"
        secureTextEntry
        caretHidden
        maxLength={LENGTH}
        style={styles.input}
      />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  entry: { alignItems: "center", gap: 14, padding: 12 },
  dots: { flexDirection: "row", gap: 16 },
  dot: { width: 16, height: 16, borderRadius: 8, borderWidth: 2 },
  // Screen readers pass by what can't be seen at all.
  input: { position: "absolute", width: 1, height: 1, opacity: 0.02 },
});
