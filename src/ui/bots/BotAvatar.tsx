/** A bot's face: its picture, the mascot, or a soft shape that its identity draws. */
import { Image } from "expo-image";
import { memo } from "react";
import { StyleSheet, View } from "react-native";
import Svg, { G, Path, Rect } from "react-native-svg";
import { type BotAvatarSet, parseBotAvatarValue } from "@/contract/bots/avatar";
import { avatarIdentitySeed, organicAvatarPath } from "@/shared/bots/avatarOutline";
import { MascotHead } from "../brand/MascotHead";
import { botEyeColor } from "../tokens/tokens";
import { botDotColor } from "./BotDot";

interface BotAvatarProps {
  color: string;
  avatarSet?: BotAvatarSet | undefined;
  identity?: string | undefined;
  size?: number;
  muted?: boolean;
}

export const BotAvatar = memo(function BotAvatar(props: BotAvatarProps) {
  const { color, avatarSet, identity = "", size = 40, muted } = props;
  const avatar = parseBotAvatarValue(color);
  const fill = botDotColor(color, identity);
  const square = { width: size, height: size };
  const disc = [square, styles.disc, { borderRadius: size / 2, backgroundColor: fill }];
  return (
    <View aria-hidden style={[square, muted && styles.muted]}>
      {avatar.kind === "image" ? (
        <Image
          source={avatar.imageUrl}
          contentFit="cover"
          style={[square, { borderRadius: size / 2 }]}
        />
      ) : avatarSet === "tuvi" ? (
        <View style={disc}>
          <MascotHead size={size * 0.88} />
        </View>
      ) : (
        <OrganicShape seed={avatarIdentitySeed(identity || fill)} fill={fill} size={size} />
      )}
    </View>
  );
});

const EYE = { y: -12, width: 7, height: 24, rx: 3.5, fill: botEyeColor };

/** The outline takes a while to compute and never changes for a bot. */
const OrganicShape = memo(function OrganicShape(props: {
  seed: number;
  fill: string;
  size: number;
}) {
  const { seed, fill, size } = props;
  return (
    <Svg width={size} height={size} viewBox="-60 -60 120 120">
      <Path d={organicAvatarPath(seed)} fill={fill} />
      <G rotation={(seed % 9) - 4}>
        <Rect x={-14} {...EYE} />
        <Rect x={7} {...EYE} />
      </G>
    </Svg>
  );
});

const styles = StyleSheet.create({
  muted: { opacity: 0.45 },
  disc: { alignItems: "center", justifyContent: "center" },
});
