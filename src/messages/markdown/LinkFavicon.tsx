/** The icon of a linked web site, within the line of text. */
import { Image } from "expo-image";
import { type ReactNode, useContext } from "react";
import { StyleSheet, View } from "react-native";
import { typeScale } from "@/ui/tokens/tokens";
import { useLinkFavicon } from "../links/favicons";
import { LinkFaviconsContext } from "./contexts";

const HEIGHT = 18;

interface FaviconProps {
  href: string;
  plateColor: string;
  /** The colour of the text around the icon, where that is not the theme's. */
  color?: string;
}

export function LinkFavicon({ href, plateColor, color }: FaviconProps) {
  const globe = useContext(LinkFaviconsContext)?.globe;
  const { icon, unusable } = useLinkFavicon(href);
  return (
    <View style={styles.box} aria-hidden>
      <View style={[styles.tile, icon !== null && [styles.plate, { backgroundColor: plateColor }]]}>
        {icon === null ? (
          globe?.(color)
        ) : (
          <Image
            source={icon}
            contentFit="contain"
            style={styles.icon}
            onError={unusable}
            onLoad={({ source }) => {
              if (source.width <= 1 || source.height <= 1) unusable();
            }}
          />
        )}
      </View>
    </View>
  );
}

const [JOINED, ISOLATED, END_ISOLATED] = ["\u2060", "\u2068", "\u2069"];

/** Keeps the icon and its label on one line, and the label apart from text of another direction. */
export const besideIcon = (label: ReactNode) => (
  <>
    {JOINED}
    {ISOLATED}
    {label}
    {END_ISOLATED}
  </>
);

const styles = StyleSheet.create({
  box: {
    width: 22,
    height: HEIGHT,
    // Text is about 0.7 as high as its size. The icon stands on the same line.
    transform: [{ translateY: (HEIGHT - 0.7 * typeScale.body.fontSize) / 2 }],
  },
  tile: {
    width: HEIGHT,
    height: HEIGHT,
    padding: 1,
    borderRadius: 5,
    overflow: "hidden",
    alignItems: "center",
    justifyContent: "center",
  },
  plate: { padding: 2 },
  icon: { width: "100%", height: "100%" },
});
