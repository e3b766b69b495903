import { ScrollView, StyleSheet, Text, TextInput } from "react-native";
import type { MarkedTextInputProps } from "./MarkedTextInput";

/**
 * A browser's text field knows only one look. So its own text is invisible, and lies exactly over a
 * text that shows the marks and gives the field its height.
 */
export function MarkedTextInput(props: MarkedTextInputProps) {
  const { text, heights, style, children, ...rest } = props;
  return (
    <ScrollView style={[styles.frame, heights]}>
      <Text aria-hidden style={style}>
        {children}
        {END_OF_LAST_LINE}
      </Text>
      <TextInput multiline {...rest} value={text} style={[style, styles.writing]} />
    </ScrollView>
  );
}

/** Without a character on it, an empty last line would have no height. */
const END_OF_LAST_LINE = "\u200B";

const styles = StyleSheet.create({
  frame: { flexGrow: 0 },
  writing: { position: "absolute", inset: 0, color: "transparent", overflow: "hidden" },
});
