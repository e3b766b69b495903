/** A field for long texts, as high as its text, so that only the page around it scrolls. */
import { type ColorValue, StyleSheet, Text, TextInput, View } from "react-native";
import { useMobileTokens } from "@/ui/theme/useTheme";

interface Props {
  label: string;
  value: string;
  onChangeText: (text: string) => void;
  maxLength: number;
  placeholder?: string;
  backgroundColor?: ColorValue;
  inset?: number;
}

/** Gives a line to the line break at the end of a text. */
const LINE_HOLDER = "\u200B";

export function GrowingTextInput({ label, backgroundColor, inset = 16, ...input }: Props) {
  const { foreground, mutedForeground } = useMobileTokens();
  const text = [styles.text, { padding: inset }];
  return (
    <View style={[styles.box, { backgroundColor }]}>
      <Text aria-hidden importantForAccessibility="no" style={[text, styles.measure]}>
        {(input.value || input.placeholder || "") + LINE_HOLDER}
      </Text>
      <TextInput
        {...input}
        multiline
        scrollEnabled={false}
        accessibilityLabel={label}
        placeholderTextColor={mutedForeground}
        style={[text, styles.input, { color: foreground }]}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  box: { minHeight: 98, borderRadius: 11, overflow: "hidden" },
  text: { fontSize: 14, lineHeight: 22 },
  measure: { opacity: 0 },
  input: { position: "absolute", inset: 0, textAlignVertical: "top" },
});
