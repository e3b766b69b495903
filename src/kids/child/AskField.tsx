/** Where the child writes to the tutor. */
import type { Ref } from "react";
import { StyleSheet, TextInput, type TextInputProps } from "react-native";
import { kidsCopy } from "@/shared/kids/kidsCopy";
import { native, useMobileTokens } from "@/ui/theme/useTheme";
import type { ChildLook } from "./childLook";

const LONGEST_MESSAGE = 4000;

interface Props extends TextInputProps {
  ref?: Ref<TextInput>;
  look: ChildLook;
}

export function AskField({ look, ...input }: Props) {
  const { foreground, border, popover } = useMobileTokens();
  return (
    <TextInput
      accessibilityLabel={kidsCopy.child.ask}
      placeholder={kidsCopy.child.ask}
      placeholderTextColor={native.secondaryLabel}
      maxLength={LONGEST_MESSAGE}
      returnKeyType="send"
      submitBehavior="submit"
      {...input}
      style={[
        styles.field,
        look.composer,
        { color: foreground, borderColor: border, backgroundColor: popover },
      ]}
    />
  );
}

const styles = StyleSheet.create({
  field: { flex: 1, minWidth: 0, borderWidth: 1, paddingHorizontal: 24, paddingVertical: 8 },
});
