/** A labelled text field that lets some of the sky behind it through. */
import { type ReactNode, type Ref, useState } from "react";
import { StyleSheet, Text, TextInput, type TextInputProps, View } from "react-native";
import { mobileTokens } from "@/ui/theme/appearanceStore";
import { withAlpha } from "@/ui/theme/colors";
import { useThemedStyles } from "@/ui/theme/useTheme";
import { fontWeight, typeScale } from "@/ui/tokens/tokens";

interface FieldProps extends TextInputProps {
  ref?: Ref<TextInput>;
  label: string;
  trailing?: ReactNode;
}

export function SignInField({ label, trailing, style, ...input }: FieldProps) {
  const styles = useThemedStyles(createStyles);
  const [isFocused, setFocused] = useState(false);
  return (
    <View style={styles.field}>
      <Text aria-hidden style={styles.label}>
        {label}
      </Text>
      <View style={[styles.box, isFocused && styles.focused]}>
        <TextInput
          accessibilityLabel={label}
          style={[styles.input, style]}
          onFocus={() => setFocused(true)}
          onBlur={() => setFocused(false)}
          {...input}
        />
        {trailing}
      </View>
    </View>
  );
}

function createStyles() {
  const { foreground, mutedForeground, glassFill, glassStroke } = mobileTokens();
  return StyleSheet.create({
    field: { gap: 6 },
    label: { ...typeScale.caption, fontWeight: fontWeight.medium, color: foreground },
    box: {
      flexDirection: "row",
      alignItems: "center",
      minHeight: 52,
      borderWidth: 1,
      borderRadius: 16,
      borderColor: glassStroke,
      backgroundColor: withAlpha(glassFill, 0.7),
    },
    focused: { borderColor: mutedForeground },
    input: {
      ...typeScale.body,
      flex: 1,
      minWidth: 0,
      minHeight: 50,
      paddingHorizontal: 16,
      color: foreground,
    },
  });
}
