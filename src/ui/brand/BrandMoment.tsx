/** The mascot for a situation that the user is in. */
import { StyleSheet, View } from "react-native";
import { Mascot, type MascotPose } from "./Mascot";

const POSES = {
  welcome: "idle",
  done: "done",
  decision: "decision",
  "empty-threads": "idle",
  "empty-routines": "night",
} satisfies Record<string, MascotPose>;

interface BrandMomentProps {
  kind: keyof typeof POSES;
  size?: number;
}

export const BrandMoment = ({ kind, size = 120 }: BrandMomentProps) => (
  <View style={styles.column}>
    <Mascot pose={POSES[kind]} size={size} />
  </View>
);

const styles = StyleSheet.create({ column: { alignItems: "center" } });
