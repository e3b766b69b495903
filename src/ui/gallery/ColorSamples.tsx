import { StyleSheet, Text, View } from "react-native";
import { useMobileTokens } from "../theme/useTheme";
import { typeScale } from "../tokens/tokens";
import { Samples, Section } from "./Section";

export function ColorSamples() {
  const tokens = useMobileTokens();
  const quiet = [typeScale.footnote, { color: tokens.mutedForeground }];
  return (
    <Section title="Type and colours">
      {Object.entries(typeScale).map(([name, style]) => (
        <Text key={name} style={[style, { color: tokens.foreground }]}>
          {name}, {style.fontSize} on {style.lineHeight}
        </Text>
      ))}
      <Samples>
        {Object.entries(tokens).map(([name, color]) => (
          <View key={name} style={styles.sample}>
            <View style={[styles.color, { backgroundColor: color, borderColor: tokens.border }]} />
            <Text numberOfLines={1} style={quiet}>
              {name}
            </Text>
          </View>
        ))}
      </Samples>
    </Section>
  );
}

const styles = StyleSheet.create({
  sample: { width: 84, gap: 4 },
  color: { height: 40, borderRadius: 10, borderWidth: 1 },
});
