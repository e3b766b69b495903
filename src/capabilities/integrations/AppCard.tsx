/** Apps, plugins and tool servers in a list: who it is on the left, what can be done on the right. */
import { Children, type ReactNode } from "react";
import { Pressable, StyleSheet, Text, View } from "react-native";
import { useSplitView } from "@/ui/layout/useSplitView";
import { useTextScale } from "@/ui/theme/useTextScale";
import { androidRipple, native, useThemedStyles } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";

interface Props {
  icon: ReactNode;
  title: string;
  detail?: string | undefined;
  value?: string | undefined;
  /** Opens what the card stands for. */
  onPress?: (() => void) | undefined;
  /** Belongs to the press, as a chevron does. */
  mark?: ReactNode;
  /** Stands apart, so that a screen reader finds its buttons. */
  children?: ReactNode;
}

export function AppCard(props: Props) {
  const { icon, title, detail, value, onPress, mark, children } = props;
  const styles = useThemedStyles(createStyles);
  const content = (
    <>
      {icon}
      <View style={styles.texts}>
        {/* Several names begin alike. */}
        <Text numberOfLines={2} style={styles.title}>
          {title}
        </Text>
        {detail ? (
          <Text numberOfLines={1} style={styles.detail}>
            {detail}
          </Text>
        ) : null}
      </View>
      {value ? <Text style={styles.value}>{value}</Text> : null}
      {mark}
    </>
  );
  return (
    <View style={styles.card}>
      {onPress ? (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={title}
          // Android would go on saying a value that has gone.
          accessibilityValue={{ text: value ?? "" }}
          android_ripple={androidRipple()}
          onPress={onPress}
          style={styles.subject}
        >
          {content}
        </Pressable>
      ) : (
        <View style={styles.subject}>{content}</View>
      )}
      {Children.toArray(children).length > 0 && <View style={styles.ending}>{children}</View>}
    </View>
  );
}

const TWO_COLUMNS_FROM = 480;

/** How many cards stand side by side. Larger text wants wider ones. */
export function useCardColumns() {
  const { contentWidth } = useSplitView();
  return contentWidth < TWO_COLUMNS_FROM * useTextScale() ? 1 : 2;
}

interface RowProps {
  columns: number;
  children: ReactNode;
}

/** The last card of a list is no wider than the others. */
export function CardRow({ columns, children }: RowProps) {
  const cards = Children.toArray(children);
  return (
    <View style={row.cards}>
      {Array.from({ length: columns }, (_, at) => (
        <View key={at} style={row.card}>
          {cards[at]}
        </View>
      ))}
    </View>
  );
}

const row = StyleSheet.create({
  cards: { flexDirection: "row", gap: 8 },
  card: { flex: 1 },
});

const createStyles = () =>
  StyleSheet.create({
    card: {
      flexGrow: 1,
      flexDirection: "row",
      alignItems: "center",
      borderRadius: 16,
      overflow: "hidden",
      backgroundColor: native.groupedCell,
    },
    subject: {
      flex: 1,
      minHeight: 60,
      flexDirection: "row",
      alignItems: "center",
      gap: 12,
      paddingHorizontal: 16,
      paddingVertical: 10,
    },
    texts: { flex: 1, gap: 1 },
    title: { ...typeScale.body, color: native.label },
    detail: { ...typeScale.caption, color: native.secondaryLabel },
    value: { ...typeScale.caption, color: native.secondaryLabel },
    ending: { flexDirection: "row", alignItems: "center", gap: 8, paddingEnd: 16 },
  });
