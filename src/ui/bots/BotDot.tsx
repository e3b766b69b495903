/** A small circle in a bot's colour. */
import { memo } from "react";
import { StyleSheet, View } from "react-native";
import { parseBotAvatarValue } from "@/contract/bots/avatar";
import { BOT_AVATAR_COLORS, resolvePersonaColorDef } from "@/shared/bots/personaColors";
import { useFillEdge } from "./useFillEdge";

/** The colour that a bot was given, or the one that its identity picks for it. */
export function botDotColor(avatarValue: string, identity = ""): string {
  const avatar = parseBotAvatarValue(avatarValue);
  const color = "color" in avatar ? avatar.color : undefined;
  return resolvePersonaColorDef(identity || color || "agent", color).hex;
}

export const BOT_DOT_COLORS = BOT_AVATAR_COLORS;

export function botColorValue(avatarValue = ""): string {
  const avatar = parseBotAvatarValue(avatarValue);
  return "color" in avatar ? avatar.color : (BOT_DOT_COLORS[0] ?? "");
}

interface BotDotProps {
  color: string;
  identity?: string | undefined;
  size?: number;
  muted?: boolean;
}

export const BotDot = memo(function BotDot({ color, identity, size = 6, muted }: BotDotProps) {
  const backgroundColor = botDotColor(color, identity);
  const borderColor = useFillEdge(backgroundColor);
  const circle = {
    width: size,
    height: size,
    borderRadius: size / 2,
    backgroundColor,
    borderColor,
    borderWidth: borderColor ? StyleSheet.hairlineWidth : 0,
  };
  return <View aria-hidden style={[circle, muted && styles.muted]} />;
});

const styles = StyleSheet.create({ muted: { opacity: 0.45 } });
