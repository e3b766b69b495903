/** A picture as large as the window allows. It has its room before it is there. */
import { Image } from "expo-image";
import type { ReactNode } from "react";
import { StyleSheet, Text, useWindowDimensions, View } from "react-native";
import { fitImageSize, type Size } from "@/client/files/inlineImages";
import { pictureSize } from "@/client/files/knownPictures";
import { GentleHeight } from "@/ui/layout/GentleHeight";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";

const MAX_HEIGHT = 360;
const UNKNOWN: Size = { width: 4_000, height: 3_000 };

interface Props {
  /** The id of the artifact, or of the attachment that has yet to become one. */
  id: string;
  name: string;
  uri: string | undefined;
  /** Stands below the name while there is nothing to see. */
  children?: ReactNode;
}

export function Picture({ id, name, uri, children }: Props) {
  const { muted: backgroundColor, foreground: color } = useMobileTokens();
  const { width } = useWindowDimensions();
  const maxWidth = Math.min(Math.round(0.68 * width), 400);
  const size = fitImageSize(pictureSize(id) ?? UNKNOWN, maxWidth, MAX_HEIGHT);
  const frame = [styles.frame, size, { backgroundColor }];
  return (
    <GentleHeight>
      {uri ? (
        <Image source={uri} contentFit="contain" style={frame} />
      ) : (
        <View style={[frame, styles.empty]}>
          <Text numberOfLines={1} style={[typeScale.secondary, { color }]}>
            🖼 {name}
          </Text>
          {children}
        </View>
      )}
    </GentleHeight>
  );
}

const styles = StyleSheet.create({
  frame: { borderRadius: 12, overflow: "hidden" },
  empty: { alignItems: "center", justifyContent: "center", padding: 12, gap: 8 },
});
