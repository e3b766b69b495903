/** Edits a time of day such as "07:30". Only whole, possible times leave it. */
import { useState } from "react";
import { StyleSheet, Text, TextInput, View } from "react-native";
import { native } from "../theme/useTheme";

const TIME = /^(?:[01]\d|2[0-3]):[0-5]\d$/;

interface Props {
  title: string;
  value: string;
  onChange: (time: string) => void;
}

export function NativeTimeField({ title, value, onChange }: Props) {
  /** What is being typed, as long as it is no time yet. */
  const [typed, setTyped] = useState<string>();
  return (
    <View style={styles.row}>
      <Text style={[styles.title, { color: native.label }]}>{title}</Text>
      <TextInput
        accessibilityLabel={title}
        keyboardType="numbers-and-punctuation"
        maxLength={5}
        selectTextOnFocus
        value={typed ?? value}
        onChangeText={(entered) => {
          const text = entered.replace(/^(\d\d)(\d\d?)$/, "$1:$2");
          const isTime = TIME.test(text);
          setTyped(isTime ? undefined : text);
          if (isTime) onChange(text);
        }}
        onBlur={() => setTyped(undefined)}
        style={[styles.time, { color: native.label }]}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    minHeight: 52,
    flexDirection: "row",
    alignItems: "center",
    gap: 12,
    paddingHorizontal: 16,
  },
  title: { flex: 1, fontSize: 17 },
  time: {
    minWidth: 72,
    minHeight: 44,
    textAlign: "right",
    fontSize: 17,
    fontVariant: ["tabular-nums"],
  },
});
