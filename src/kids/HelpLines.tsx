import { useState } from "react";
import { type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";
import { links } from "@/platform/links";
import { kidsCopy } from "@/shared/kids/kidsCopy";
import { ErrorText } from "@/ui/controls/ErrorText";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";

const { call188, call190, call192, call100 } = kidsCopy.child;

type Line = readonly [number: string, label: string];
const LINES: readonly Line[] = [
  ["188", call188],
  ["190", call190],
  ["192", call192],
  ["100", call100],
];

interface Props {
  lines?: readonly Line[];
  /** Whether the first one stands out. */
  isUrgent?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** Whom to call in danger. Works without a network. */
export function HelpLines({ lines = LINES, isUrgent = false, style }: Props) {
  /** Many tablets can't call. */
  const [uncallable, setUncallable] = useState<string>();
  const call = (number: string) =>
    void links.open(`tel:${number}`).catch(() => setUncallable(number));
  return (
    <>
      <View style={[styles.lines, style]}>
        {lines.map(([number, label], at) => (
          <NativeActionButton
            key={number}
            label={label}
            prominence={isUrgent && at === 0 ? "primary" : "secondary"}
            fill={false}
            onPress={() => call(number)}
          />
        ))}
      </View>
      <ErrorText>{uncallable && kidsCopy.child.cannotCall(uncallable)}</ErrorText>
    </>
  );
}

const styles = StyleSheet.create({ lines: { flexDirection: "row", flexWrap: "wrap", gap: 8 } });
