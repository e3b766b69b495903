/** The animal that stands for a child, on a disc of the child's colour. */
import { Image, type ImageSource } from "expo-image";
import { View } from "react-native";
import type { ChildAvatarId } from "@/contract/kids/kidsValues";
import type { ChildProfile } from "@/contract/kids/profiles";
import { resolvePersonaColorDef } from "@/shared/bots/personaColors";

export const KIDS_AVATARS: Readonly<Record<ChildAvatarId, ImageSource>> = {
  onca: require("./avatars/onca.webp"),
  coruja: require("./avatars/coruja.webp"),
  tucano: require("./avatars/tucano.webp"),
  tartaruga: require("./avatars/tartaruga.webp"),
  golfinho: require("./avatars/golfinho.webp"),
  raposa: require("./avatars/raposa.webp"),
  pinguim: require("./avatars/pinguim.webp"),
  coelho: require("./avatars/coelho.webp"),
  foca: require("./avatars/foca.webp"),
  lobo: require("./avatars/lobo.webp"),
  sapo: require("./avatars/sapo.webp"),
  abelha: require("./avatars/abelha.webp"),
};

interface Props {
  profile: Pick<ChildProfile, "id" | "avatarId" | "colorKey">;
  size: number;
}

export function KidsAvatar({ profile, size }: Props) {
  const { hex } = resolvePersonaColorDef(profile.id, profile.colorKey);
  const picture = size * 0.86;
  return (
    <View
      aria-hidden
      importantForAccessibility="no-hide-descendants"
      style={{
        width: size,
        height: size,
        borderRadius: size / 2,
        alignItems: "center",
        justifyContent: "center",
        backgroundColor: hex,
      }}
    >
      <Image
        source={KIDS_AVATARS[profile.avatarId]}
        contentFit="contain"
        style={{ width: picture, height: picture }}
      />
    </View>
  );
}
