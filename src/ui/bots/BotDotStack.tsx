/** The colours of a group's members in a row. */
import { memo } from "react";
import { StyleSheet, View } from "react-native";
import { BotDot } from "./BotDot";

export interface DotMember {
  botId?: string | undefined;
  color: string;
}

interface StackProps {
  members: readonly DotMember[];
  size?: number;
  max?: number;
}

export const BotDotStack = memo(function BotDotStack({ members, size = 6, max = 4 }: StackProps) {
  return (
    <View aria-hidden style={styles.stack}>
      {members.slice(0, max).map(({ botId, color }, at) => (
        <BotDot key={botId ?? at} color={color} identity={botId} size={size} />
      ))}
    </View>
  );
});

const styles = StyleSheet.create({
  stack: { flexDirection: "row", alignItems: "center", gap: 2 },
});
