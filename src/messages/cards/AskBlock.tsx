/** A question of a bot. What the user can answer with is not drawn yet. */
import { StyleSheet, Text, View } from "react-native";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";
import { type BlockOf, plainAskTitle } from "../bubble/bubbleRules";

export function AskBlock({ ask }: { ask: BlockOf<"ask"> }) {
  const { card, foreground, mutedForeground } = useMobileTokens();
  return (
    <View style={[styles.card, { backgroundColor: card }]}>
      <Text style={[typeScale.cardTitle, { color: foreground }]}>{plainAskTitle(ask.text)}</Text>
      {ask.detail ? (
        <Text style={[typeScale.secondary, { color: mutedForeground }]}>{ask.detail}</Text>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({ card: { borderRadius: 20, padding: 16, gap: 8 } });
