/** The faces of a group, each a little over the one before. */
import { memo } from "react";
import { StyleSheet, View } from "react-native";
import type { BotAvatarSet } from "@/contract/bots/avatar";
import { BotAvatar } from "./BotAvatar";

export interface AvatarMember {
  botId?: string | undefined;
  color: string;
  avatarSet?: BotAvatarSet | undefined;
}

interface StackProps {
  members: readonly AvatarMember[];
  size?: number;
  max?: number;
  width?: number;
}

export const BotAvatarStack = memo(function BotAvatarStack(props: StackProps) {
  const { members, size = 22, max = 3, width } = props;
  const shown = members.slice(0, max);
  const step = width && shown.length > 1 ? (width - size) / (shown.length - 1) : 0.7 * size;
  return (
    <View aria-hidden style={[styles.stack, { width }]}>
      {shown.map(({ botId, color, avatarSet }, at) => (
        <View key={botId ?? at} style={at > 0 && { marginStart: step - size }}>
          <BotAvatar color={color} avatarSet={avatarSet} identity={botId} size={size} />
        </View>
      ))}
    </View>
  );
});

const styles = StyleSheet.create({ stack: { flexDirection: "row", alignItems: "center" } });
