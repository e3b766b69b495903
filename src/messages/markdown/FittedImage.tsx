/** An image as wide as the text, or as wide as it is, in its own proportions. */
import { Image } from "expo-image";
import { type ReactNode, useState } from "react";
import { ActivityIndicator, StyleSheet, View } from "react-native";

interface Size {
  width: number;
  height: number;
}

/** Known sizes, so that a row which comes back into view is as high as before. */
const sizes = new Map<string, Size>();
const UNKNOWN: Size = { width: 320, height: 180 };
const HIGHEST = 480;

interface Props {
  source: string;
  alt: string;
  /** Shows when the image can't be loaded. */
  fallback: ReactNode;
}

export function FittedImage({ source, alt, fallback }: Props) {
  const [size, setSize] = useState(sizes.get(source));
  const [hasFailed, setFailed] = useState(false);
  if (hasFailed) return fallback;
  const { width, height } = size ?? UNKNOWN;
  const maxWidth = Math.min(width, (HIGHEST * width) / height);
  return (
    <View style={[styles.frame, { maxWidth, aspectRatio: width / height }]}>
      <Image
        source={source}
        contentFit="contain"
        style={StyleSheet.absoluteFill}
        accessible={alt !== ""}
        accessibilityLabel={alt || undefined}
        onError={() => setFailed(true)}
        onLoad={({ source: { width, height } }) => {
          if (!(width > 0 && height > 0)) return;
          sizes.set(source, { width, height });
          setSize({ width, height });
        }}
      />
      {!size && <ActivityIndicator />}
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { width: "100%", borderRadius: 8, overflow: "hidden", justifyContent: "center" },
});
