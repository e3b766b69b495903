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
import { useFillEdge } from "./useFillEdge";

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
  const edge = useFillEdge(fill);
  const square = { width: size, height: size };
  const round = { borderRadius: size / 2 };
  return (
    <View aria-hidden style={[square, muted && styles.muted]}>
      {avatar.kind === "image" ? (
        <Image source={avatar.imageUrl} contentFit="cover" style={[square, round]} />
      ) : avatarSet === "tuvi" ? (
        <View
          style={[
            square,
            round,
            styles.disc,
            { backgroundColor: fill },
            edge && { borderWidth: StyleSheet.hairlineWidth, borderColor: edge },
          ]}
        >
          <MascotHead size={size * 0.88} />
        </View>
      ) : (
        <OrganicShape
          seed={avatarIdentitySeed(identity || fill)}
          fill={fill}
          edge={edge}
          size={size}
        />
      )}
    </View>
  );
});

const EYE = { y: -12, width: 7, height: 24, rx: 3.5, fill: botEyeColor };

const VIEW = 120;

/** The outline takes a while to compute and never changes for a bot. */
const OrganicShape = memo(function OrganicShape(props: {
  seed: number;
  fill: string;
  edge: string | undefined;
  size: number;
}) {
  const { seed, fill, edge, size } = props;
  return (
    <Svg width={size} height={size} viewBox={`${-VIEW / 2} ${-VIEW / 2} ${VIEW} ${VIEW}`}>
      <Path
        d={organicAvatarPath(seed)}
        fill={fill}
        stroke={edge ?? "none"}
        strokeWidth={(StyleSheet.hairlineWidth * VIEW) / size}
      />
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
