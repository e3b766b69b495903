/** Draws the menu of a message over all screens. */
import "@/platform/liftedFinger";
import { useState, useSyncExternalStore } from "react";
import {
  Modal,
  Pressable,
  ScrollView,
  StyleSheet,
  Text,
  useWindowDimensions,
  View,
} from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { NativeSymbol } from "@/ui/controls/NativeSymbol";
import { Backdrop } from "@/ui/sheets/Backdrop";
import { mobileTokens } from "@/ui/theme/appearanceStore";
import { useThemedStyles } from "@/ui/theme/useTheme";
import {
  closeMessageMenu,
  getMessageMenu,
  type MenuItem,
  type MessageMenu,
  messageMenuPlacement,
  subscribeMessageMenu,
} from "./messageMenu";

const MAX_WIDTH = 340;

export function MessageMenuHost() {
  const menu = useSyncExternalStore(subscribeMessageMenu, getMessageMenu);
  return menu && <OpenMenu menu={menu} />;
}

function OpenMenu({ menu }: { menu: MessageMenu }) {
  const styles = useThemedStyles(createStyles);
  const { width, height } = useWindowDimensions();
  const insets = useSafeAreaInsets();
  const [measuredHeight, setMeasuredHeight] = useState(0);
  const { left, top, menuWidth, maxHeight } = messageMenuPlacement({
    width,
    height,
    insets,
    anchor: menu.anchor,
    measuredHeight,
    maxWidth: MAX_WIDTH,
  });
  const choose = (onPress: () => void) => () => {
    closeMessageMenu();
    onPress();
  };
  // Until it knows its height, the menu can't know its place.
  const place = { left, top, width: menuWidth, maxHeight, opacity: measuredHeight > 0 ? 1 : 0 };
  return (
    <Modal transparent statusBarTranslucent animationType="fade" onRequestClose={closeMessageMenu}>
      <Backdrop onPress={closeMessageMenu} />
      <View
        role="menu"
        onLayout={({ nativeEvent }) => setMeasuredHeight(nativeEvent.layout.height)}
        style={[styles.panel, place]}
      >
        {/* Before Android 11 a field below that has the focus counts as an open keyboard. */}
        <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.sections}>
          {menu.reactions.length > 0 && (
            <View style={[styles.card, styles.reactions]}>
              {menu.reactions.map(({ emoji, onPress }) => (
                <Pressable
                  key={emoji}
                  accessibilityRole="button"
                  accessibilityLabel={emoji}
                  onPress={choose(onPress)}
                  style={({ pressed }) => [styles.reaction, pressed && styles.reactionPressed]}
                >
                  <Text style={styles.emoji}>{emoji}</Text>
                </Pressable>
              ))}
            </View>
          )}
          {menu.groups
            .filter((items) => items.length > 0)
            .map((items) => (
              <View key={items[0]?.name} style={styles.card}>
                {items.map((item, at) => (
                  <Item
                    key={item.name}
                    item={item}
                    isFirst={at === 0}
                    onPress={choose(item.onPress)}
                  />
                ))}
              </View>
            ))}
        </ScrollView>
      </View>
    </Modal>
  );
}

interface ItemProps {
  item: MenuItem;
  isFirst: boolean;
  onPress: () => void;
}

function Item({ item, isFirst, onPress }: ItemProps) {
  const styles = useThemedStyles(createStyles);
  return (
    <Pressable
      accessibilityRole="menuitem"
      onPress={onPress}
      style={({ pressed }) => [
        styles.item,
        !isFirst && styles.separated,
        pressed && styles.itemPressed,
      ]}
    >
      <NativeSymbol android={item.icon} size={20} />
      <Text style={styles.itemText}>{item.text}</Text>
    </Pressable>
  );
}

const createStyles = () => {
  const { card, muted, accent, border, foreground } = mobileTokens();
  return StyleSheet.create({
    panel: { position: "absolute" },
    sections: { gap: 10 },
    card: {
      borderRadius: 16,
      borderWidth: StyleSheet.hairlineWidth,
      borderColor: border,
      overflow: "hidden",
      backgroundColor: card,
    },
    reactions: {
      flexDirection: "row",
      flexWrap: "wrap",
      justifyContent: "space-between",
      gap: 4,
      padding: 8,
    },
    reaction: {
      width: 44,
      height: 44,
      borderRadius: 22,
      alignItems: "center",
      justifyContent: "center",
      backgroundColor: muted,
    },
    reactionPressed: { backgroundColor: accent },
    emoji: { fontSize: 24 },
    item: {
      minHeight: 48,
      paddingHorizontal: 16,
      paddingVertical: 12,
      flexDirection: "row",
      alignItems: "center",
      gap: 14,
    },
    itemPressed: { backgroundColor: muted },
    separated: { borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: border },
    itemText: { flex: 1, color: foreground, fontSize: 16 },
  });
};
