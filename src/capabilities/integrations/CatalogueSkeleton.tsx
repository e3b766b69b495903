import { StyleSheet, View } from "react-native";
import { Skeleton, type SkeletonProps } from "@/ui/layout/loading";
import { native } from "@/ui/theme/useTheme";
import { CardRow } from "./AppCard";
import { ICON_SIZE } from "./ConnectorIcon";

const CARDS = 8;

const Block = (size: SkeletonProps) => (
  <Skeleton {...size} style={{ backgroundColor: native.inset }} />
);

const BlankCard = () => (
  <View style={[styles.card, { backgroundColor: native.groupedCell }]}>
    <Block width={ICON_SIZE} height={ICON_SIZE} radius={10} />
    <View style={styles.bar}>
      <Block width="65%" height={14} />
    </View>
    <Block width={44} height={20} radius={10} />
  </View>
);

/** Stands where the apps will be. */
export const CatalogueSkeleton = ({ columns }: { columns: number }) => (
  <View aria-hidden importantForAccessibility="no-hide-descendants" style={styles.cards}>
    {Array.from({ length: CARDS / columns }, (_, row) => (
      <CardRow key={row} columns={columns}>
        {Array.from({ length: columns }, (_, at) => (
          <BlankCard key={at} />
        ))}
      </CardRow>
    ))}
  </View>
);

const styles = StyleSheet.create({
  cards: { gap: 8 },
  card: {
    flexDirection: "row",
    alignItems: "center",
    gap: 12,
    minHeight: 60,
    borderRadius: 16,
    paddingHorizontal: 16,
  },
  bar: { flex: 1 },
});
