/** Where the child writes to the tutor. */
import type { Ref } from "react";
import { StyleSheet, TextInput, type TextInputProps } from "react-native";
import type { AgeBand } from "@/contract/kids/kidsValues";
import { kidsCopy } from "@/shared/kids/kidsCopy";
import { native, useMobileTokens } from "@/ui/theme/useTheme";
import { bandStyle } from "./bandStyle";

interface Props extends TextInputProps {
  ref?: Ref<TextInput>;
  band: AgeBand;
}

export function AskField({ band, ...input }: Props) {
  const { foreground, border, card } = useMobileTokens();
  return (
    <TextInput
      accessibilityLabel={kidsCopy.child.ask}
      placeholder={kidsCopy.child.ask}
      placeholderTextColor={native.secondaryLabel}
      returnKeyType="send"
      submitBehavior="submit"
      {...input}
      style={[
        styles.field,
        bandStyle(band).composer,
        { color: foreground, borderColor: border, backgroundColor: card },
      ]}
    />
  );
}

const styles = StyleSheet.create({
  field: { flex: 1, borderWidth: 1, paddingHorizontal: 24, paddingVertical: 8 },
});
