/** The headings in the inbox: spaces, which can be gone to, and sections, which fold away. */
import { router } from "expo-router";
import { useEffect } from "react";
import { Pressable, StyleSheet, Text, View } from "react-native";
import Animated, {
  Easing,
  useAnimatedStyle,
  useSharedValue,
  withTiming,
} from "react-native-reanimated";
import type { InboxSpace } from "@/client/chats/inboxSnapshot";
import { useI18n } from "@/i18n/useI18n";
import { MenuView } from "@/ui/controls/MenuView";
import { NativeSymbol } from "@/ui/controls/NativeSymbol";
import { useReducedMotion } from "@/ui/theme/useReducedMotion";
import { native, useThemedStyles } from "@/ui/theme/useTheme";
import { fontWeight } from "@/ui/tokens/tokens";
import { createSectionStyles } from "./homeStyles";
import type { SectionHeading, SpaceHeading } from "./inboxItems";
import { canDeleteInboxSpace } from "./inboxSpaces";

interface SpaceHeadingProps {
  heading: SpaceHeading;
  isCurrent: boolean;
  /** Another space is being selected. */
  isBusy: boolean;
  mayDelete: boolean;
  /** Left out while something is shared into a chat. */
  hasMenu: boolean;
  onChoose: (spaceId: string) => void;
  onDelete: (space: InboxSpace) => void;
}

export function SpaceHeadingRow(props: SpaceHeadingProps) {
  const { heading, isCurrent, isBusy, hasMenu, onChoose } = props;
  const styles = useThemedStyles(createStyles);
  const { title, space } = heading;
  return (
    <View style={styles.spaceRow}>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={title}
        accessibilityState={{ selected: isCurrent }}
        aria-current={isCurrent || undefined}
        disabled={isBusy}
        onPress={() => onChoose(space.id)}
        style={({ pressed }) => [styles.spaceButton, pressed && styles.pressed]}
      >
        <Text numberOfLines={1} style={[styles.spaceTitle, isCurrent && styles.currentSpace]}>
          {title}
        </Text>
      </Pressable>
      {hasMenu && <SpaceMenu {...props} />}
    </View>
  );
}

function SpaceMenu({ heading: { space, title }, mayDelete, onDelete }: SpaceHeadingProps) {
  const { t } = useI18n();
  const styles = useThemedStyles(createStyles);
  const remove = {
    id: "delete",
    title: t("Delete space"),
    attributes: { destructive: true, disabled: !mayDelete },
  };
  return (
    <MenuView
      actions={[
        { id: "settings", title: t("Settings") },
        ...(canDeleteInboxSpace(space) ? [remove] : []),
      ]}
      onPressAction={({ nativeEvent: { event } }) => {
        if (event === "delete") onDelete(space);
        else router.push({ pathname: "/space", params: { spaceId: space.id, name: title } });
      }}
    >
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={t("Space actions for {name}", { name: title })}
        style={styles.more}
      >
        <MoreSymbol />
      </Pressable>
    </MenuView>
  );
}

const MoreSymbol = () => (
  <NativeSymbol android="ellipsis-horizontal" size={20} color={native.secondaryLabel} />
);

interface SectionHeadingProps {
  heading: SectionHeading;
  onToggle: (key: string) => void;
  /** Left out while something is shared into a chat. */
  onDelete?: ((section: { id: string; name: string }) => void) | undefined;
}

export function SectionHeadingRow({ heading, onToggle, onDelete }: SectionHeadingProps) {
  const { t } = useI18n();
  const styles = useThemedStyles(createStyles);
  const section = useThemedStyles(createSectionStyles);
  const { key, title: name, collapsed, count, sectionId } = heading;
  return (
    <View style={styles.sectionRow}>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={
          collapsed ? t("Expand {name}", { name }) : t("Collapse {name}", { name })
        }
        aria-expanded={!collapsed}
        accessibilityValue={{ text: collapsed ? String(count) : "" }}
        onPress={() => onToggle(key)}
        style={({ pressed }) => [section.row, pressed && styles.pressed]}
      >
        <Text numberOfLines={1} style={section.title}>
          {name}
        </Text>
        {collapsed && <Text style={section.count}>{count}</Text>}
        <SectionChevron collapsed={collapsed} />
      </Pressable>
      {onDelete && sectionId && (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={t("Delete section")}
          aria-valuetext={name}
          onPress={() => onDelete({ id: sectionId, name })}
          style={({ pressed }) => [styles.more, pressed && styles.pressed]}
        >
          <MoreSymbol />
        </Pressable>
      )}
    </View>
  );
}

const TURN = { duration: 220, easing: Easing.out(Easing.cubic) };

function SectionChevron({ collapsed }: { collapsed: boolean }) {
  const isStill = useReducedMotion();
  const angle = collapsed ? 0 : 90;
  const turned = useSharedValue(angle);
  useEffect(() => {
    turned.value = isStill ? angle : withTiming(angle, TURN);
  }, [turned, angle, isStill]);
  const style = useAnimatedStyle(() => ({ transform: [{ rotate: `${turned.value}deg` }] }));
  return (
    <Animated.View style={style}>
      <FoldedSymbol />
    </Animated.View>
  );
}

/** Says that there is more behind a heading. */
export const FoldedSymbol = () => (
  <NativeSymbol android="chevron-forward" size={12} color={native.tertiaryLabel} />
);

const createStyles = () =>
  StyleSheet.create({
    spaceRow: { flexDirection: "row", alignItems: "center", paddingTop: 8 },
    spaceButton: { flex: 1, minHeight: 44, justifyContent: "center", paddingStart: 16 },
    spaceTitle: { color: native.secondaryLabel, fontSize: 14, fontWeight: fontWeight.semibold },
    currentSpace: { color: native.label },
    more: { width: 44, height: 44, marginEnd: 4, alignItems: "center", justifyContent: "center" },
    sectionRow: { flexDirection: "row", alignItems: "center" },
    pressed: { opacity: 0.55 },
  });
