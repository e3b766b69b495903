import { StyleSheet, View } from "react-native";
import { Skeleton, type SkeletonProps } from "@/ui/layout/loading";
import { native } from "@/ui/theme/useTheme";
import { CardGrid } from "./AppCard";
import { ICON_SIZE } from "./ConnectorIcon";

const ROWS = ["a", "b", "c", "d", "e", "f", "g", "h"];

const Block = (size: SkeletonProps) => (
  <Skeleton {...size} style={{ backgroundColor: native.inset }} />
);

/** Stands where the apps will be. */
export const CatalogueSkeleton = () => (
  <View aria-hidden importantForAccessibility="no-hide-descendants">
    <CardGrid>
      {ROWS.map((row) => (
        <View key={row} style={[styles.row, { backgroundColor: native.groupedCell }]}>
          <Block width={ICON_SIZE} height={ICON_SIZE} radius={10} />
          <View style={styles.bar}>
            <Block width="65%" height={14} />
          </View>
          <Block width={44} height={20} radius={10} />
        </View>
      ))}
    </CardGrid>
  </View>
);

const styles = StyleSheet.create({
  row: {
    flexDirection: "row",
    alignItems: "center",
    gap: 12,
    minHeight: 60,
    borderRadius: 16,
    paddingHorizontal: 12,
  },
  bar: { flex: 1 },
});
