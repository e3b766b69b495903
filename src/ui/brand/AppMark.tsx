/** The app's icon in one colour, without the margin that launchers cut off. */
import { Image } from "expo-image";
import { StyleSheet, View } from "react-native";
import { native, useMobileTokens } from "../theme/useTheme";

const ICON = require("./art/icon-outline.png");

/** The icon's middle, in its own units. */
const SHOWN = { x: 272, y: 303, size: 480 };
const SIZE = 56;
const SCALE = SIZE / SHOWN.size;

export function AppMark() {
  useMobileTokens();
  return (
    <View aria-hidden style={styles.mark}>
      <Image source={ICON} tintColor={native.label} style={styles.icon} />
    </View>
  );
}

const styles = StyleSheet.create({
  mark: {
    width: SIZE,
    height: SIZE,
    borderRadius: SIZE / 2,
    overflow: "hidden",
    alignSelf: "center",
  },
  icon: {
    position: "absolute",
    width: 1024 * SCALE,
    height: 1024 * SCALE,
    left: -SHOWN.x * SCALE,
    top: -SHOWN.y * SCALE,
  },
});
