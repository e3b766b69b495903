/** The same menu from ordinary views, for browsers, where Android's own can't be drawn. */
import { useRef, useState } from "react";
import {
  Image,
  Modal,
  Pressable,
  ScrollView,
  StyleSheet,
  Text,
  useWindowDimensions,
  View,
} from "react-native";
import { useMobileTokens } from "../theme/useTheme";
import { tokensForAppearance } from "../tokens/tokens";
import { type MenuAction, type MenuViewProps, menuActionId } from "./menuActions";
import { Chevron } from "./NativeSymbol";
import { useMenuState } from "./useMenuState";

/**
 * Where the trigger stands in the window, measured anew at each opening.
 */
interface Anchor {
  x: number;
  y: number;
  width: number;
  height: number;
}

export function MenuView(props: MenuViewProps) {
  const { actions, colorScheme, shouldOpenOnLongPress, style, testID, children } = props;
  const trigger = useRef<View>(null);
  const [anchor, setAnchor] = useState<Anchor>({ x: 0, y: 0, width: 0, height: 0 });
  const { expanded, open, close, choose } = useMenuState(props);
  // The position is stored before the menu opens, and both happen in the measuring callback, so
  // the box doesn't first appear at an old place. Measuring on each press also accounts for
  // scrolling since the last one.
  const openHere = () =>
    trigger.current?.measureInWindow((x, y, width, height) => {
      setAnchor({ x, y, width, height });
      open();
    });
  // With an ordinary press the content gets no pointer events, so a button inside can't take the
  // click. With a long press it keeps them, because its own short press must still work.
  const press = shouldOpenOnLongPress ? { onLongPress: openHere } : { onPress: openHere };
  return (
    <View style={style} testID={testID} ref={trigger}>
      {/* What stands inside is often a button of its own, and the click has to get past it. */}
      <Pressable {...press} accessible={false} focusable={false}>
        <View pointerEvents={shouldOpenOnLongPress ? "auto" : "none"}>{children}</View>
      </Pressable>
      <Modal visible={expanded} transparent animationType="fade" onRequestClose={close}>
        <Pressable style={StyleSheet.absoluteFill} onPress={close} accessible={false} />
        <MenuBox actions={actions} anchor={anchor} colorScheme={colorScheme} onChoose={choose} />
      </Modal>
    </View>
  );
}

interface BoxProps {
  actions: readonly MenuAction[];
  anchor: Anchor;
  colorScheme: MenuViewProps["colorScheme"];
  onChoose: (action: MenuAction) => void;
}

const EDGE = 8;
const WIDTH = 240;

/**
 * Places the box beside the trigger and draws one level of entries at a time. A chosen submenu
 * replaces the list within the same box.
 */
function MenuBox({ actions, anchor, colorScheme, onChoose }: BoxProps) {
  // Hides the browser's global of the same name within this function: here it holds only the
  // dimensions.
  const window = useWindowDimensions();
  const own = useMobileTokens();
  const tokens = colorScheme ? tokensForAppearance(colorScheme) : own;
  const [submenu, setSubmenu] = useState<MenuAction>();
  // Opens upwards only if there is little room below and more above. In a window 800 high, a
  // trigger at y 600 with height 40 leaves 160 below, so the box opens up with bottom 200 and a
  // maxHeight of 600 - 16 = 584. Longer lists scroll.
  const below = window.height - anchor.y - anchor.height;
  const opensUp = below < 320 && anchor.y > below;
  const isOnRight = anchor.x + anchor.width / 2 > window.width / 2;
  // Lines up with the trigger's nearer side. In a window 400 wide, a trigger at x 340 with width
  // 40 has its centre at 360, so left is 380 - 240 = 140. A trigger at x 0 gives 0, which the
  // limits below move to 8.
  const left = isOnRight ? anchor.x + anchor.width - WIDTH : anchor.x;
  const place = {
    left: Math.min(Math.max(EDGE, left), window.width - WIDTH - EDGE),
    maxHeight: (opensUp ? anchor.y : below) - 2 * EDGE,
    ...(opensUp ? { bottom: window.height - anchor.y } : { top: anchor.y + anchor.height }),
  };
  // An entry with subactions opens them and reports nothing, while an empty list of subactions
  // counts as none and the entry is chosen. Entries in inline groups come through here too, so
  // they can lead to a submenu of their own.
  const item = (action: MenuAction) => (
    <Entry
      key={menuActionId(action)}
      action={action}
      tokens={tokens}
      onPress={() => (action.subactions?.length ? setSubmenu(action) : onChoose(action))}
    />
  );
  const line = <View style={[styles.line, { backgroundColor: tokens.border }]} />;
  return (
    <View
      role="menu"
      style={[styles.box, place, { backgroundColor: tokens.popover, borderColor: tokens.border }]}
    >
      <ScrollView>
        {(submenu?.subactions ?? actions).filter(isShown).map((action) =>
          action.displayInline && action.subactions?.length ? (
            <View key={menuActionId(action)}>
              {line}
              {action.subactions.filter(isShown).map(item)}
              {line}
            </View>
          ) : (
            item(action)
          ),
        )}
      </ScrollView>
    </View>
  );
}

/**
 * An entry without attributes is shown. The filter runs on the current level and again within each
 * inline group.
 */
const isShown = ({ attributes }: MenuAction) => !attributes?.hidden;

interface EntryProps {
  action: MenuAction;
  tokens: ReturnType<typeof useMobileTokens>;
  onPress: () => void;
}

function Entry({ action, tokens, onPress }: EntryProps) {
  const { title, state, attributes, image, imageColor, titleColor, subactions } = action;
  const { destructive = false, disabled = false } = attributes ?? {};
  // A colour given for the title wins over the destructive one. The check mark takes the same
  // colour.
  const color = titleColor ?? (destructive ? tokens.destructive : tokens.foreground);
  return (
    <Pressable
      role="menuitem"
      aria-disabled={disabled}
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => [
        styles.entry,
        pressed && { backgroundColor: tokens.accent },
        disabled && styles.disabled,
      ]}
    >
      {image && typeof image !== "string" && (
        <Image source={image} style={styles.icon} tintColor={imageColor} />
      )}
      <Text style={[styles.title, { color }]}>{title}</Text>
      {subactions?.length ? <Chevron /> : state === "on" && <Text style={{ color }}>✓</Text>}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  box: {
    position: "absolute",
    width: WIDTH,
    borderRadius: 12,
    borderWidth: StyleSheet.hairlineWidth,
    paddingVertical: 6,
    overflow: "hidden",
    boxShadow: "0 6px 24px rgba(0, 0, 0, 0.22)",
  },
  line: { height: StyleSheet.hairlineWidth, marginVertical: 4 },
  entry: { minHeight: 44, flexDirection: "row", alignItems: "center", gap: 12, padding: 12 },
  disabled: { opacity: 0.4 },
  icon: { width: 24, height: 24 },
  title: { flex: 1, fontSize: 16 },
});
