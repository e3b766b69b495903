/** The menu from ordinary views, for browsers and wherever else Android's own can't be drawn. */
import "@/platform/liftedFinger";
import { Fragment, useLayoutEffect, useRef, useState } from "react";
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
import { type Tokens, typeScale } from "../tokens/tokens";
import { MenuTrigger } from "./MenuTrigger";
import {
  hasLineBefore,
  isSection,
  type MenuAction,
  type MenuViewProps,
  menuActionId,
} from "./menuActions";
import { Chevron, NativeSymbol } from "./NativeSymbol";
import { useMenuState } from "./useMenuState";

interface Anchor {
  x: number;
  y: number;
  width: number;
  height: number;
}

export function PlainMenuView(props: MenuViewProps) {
  const { actions, shouldOpenOnLongPress, style, testID, children } = props;
  const { expanded, open, close, choose } = useMenuState(props);
  const trigger = useRef<View>(null);
  const [anchor, setAnchor] = useState<Anchor>();
  /** The submenus that are open, the innermost last. */
  const [path, setPath] = useState<readonly MenuAction[]>([]);

  useLayoutEffect(() => {
    setPath([]);
    if (!expanded) return setAnchor(undefined);
    trigger.current?.measureInWindow((x, y, width, height) => setAnchor({ x, y, width, height }));
  }, [expanded]);

  const leave = () => (path.length > 0 ? setPath(path.slice(0, -1)) : close());
  return (
    <View style={style} testID={testID} ref={trigger}>
      <MenuTrigger shouldOpenOnLongPress={shouldOpenOnLongPress} onOpen={open}>
        {children}
      </MenuTrigger>
      {/* Gone as soon as it closes: later, it would take the focus from what was chosen. */}
      {anchor && (
        <Modal transparent animationType="fade" onRequestClose={leave}>
          <MenuBox
            actions={path.at(-1)?.subactions ?? actions}
            anchor={anchor}
            parent={path.at(-1)}
            onBack={leave}
            onChoose={(action) =>
              action.subactions?.length ? setPath([...path, action]) : choose(action)
            }
          />
          {/* After the entries, of which the first takes the keyboard's focus. */}
          <Pressable style={styles.outside} onPress={leave} accessible={false} tabIndex={-1} />
        </Modal>
      )}
    </View>
  );
}

interface BoxProps extends Pick<MenuViewProps, "actions"> {
  anchor: Anchor;
  /** The entry whose submenu this is. */
  parent: MenuAction | undefined;
  onBack: () => void;
  onChoose: (action: MenuAction) => void;
}

function MenuBox({ actions, anchor, parent, onBack, onChoose }: BoxProps) {
  const window = useWindowDimensions();
  const tokens = useMobileTokens();
  const colors = { backgroundColor: tokens.popover, borderColor: tokens.border };
  const line = <View style={[styles.line, { backgroundColor: tokens.border }]} />;
  const entry = (action: MenuAction) => (
    <Entry
      key={menuActionId(action)}
      action={action}
      tokens={tokens}
      onPress={() => onChoose(action)}
    />
  );
  return (
    <View role="menu" style={[styles.box, placeOf(anchor, window, actions.length), colors]}>
      <ScrollView keyboardShouldPersistTaps="handled">
        {parent && (
          <Pressable role="menuitem" style={styles.entry} onPress={onBack}>
            <NativeSymbol android="chevron-back" size={16} color={tokens.mutedForeground} />
            <Text style={[styles.title, { color: tokens.mutedForeground }]}>{parent.title}</Text>
          </Pressable>
        )}
        {actions.filter(isShown).map((action, at, shown) => (
          <Fragment key={menuActionId(action)}>
            {hasLineBefore(shown, at) && line}
            {isSection(action) ? (
              <>
                <Text role="heading" style={[styles.heading, { color: tokens.mutedForeground }]}>
                  {action.title}
                </Text>
                {action.subactions?.filter(isShown).map(entry)}
              </>
            ) : (
              entry(action)
            )}
          </Fragment>
        ))}
      </ScrollView>
    </View>
  );
}

const isShown = ({ attributes }: MenuAction) => !attributes?.hidden;

const EDGE = 8;
const MAX_WIDTH = 280;
const ENTRY_HEIGHT = 48;

/** Under what opened it, from its left edge on, or else where there is more room. */
function placeOf(anchor: Anchor, window: { width: number; height: number }, entries: number) {
  const right = window.width - anchor.x - anchor.width;
  const below = window.height - anchor.y - anchor.height;
  const opensUp = below < (entries + 1) * ENTRY_HEIGHT && anchor.y > below;
  return {
    maxHeight: (opensUp ? anchor.y : below) - 2 * EDGE,
    ...(anchor.x + MAX_WIDTH + EDGE > window.width
      ? { right: Math.max(EDGE, right) }
      : { left: Math.max(EDGE, anchor.x) }),
    ...(opensUp ? { bottom: window.height - anchor.y } : { top: anchor.y + anchor.height }),
  };
}

interface EntryProps {
  action: MenuAction;
  tokens: Tokens;
  onPress: () => void;
}

function Entry({ action, tokens, onPress }: EntryProps) {
  const { title, state, attributes, image, imageColor, titleColor, subactions } = action;
  const { destructive = false, disabled = false } = attributes ?? {};
  const usual = destructive ? tokens.destructive : tokens.foreground;
  const color = titleColor ?? usual;
  return (
    <Pressable
      role="menuitem"
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => [
        styles.entry,
        pressed && { backgroundColor: tokens.accent },
        disabled && styles.disabled,
      ]}
    >
      {image && typeof image !== "string" && (
        <Image source={image} style={styles.icon} tintColor={imageColor ?? usual} />
      )}
      <Text style={[styles.title, { color }]}>{title}</Text>
      {subactions?.length ? <Chevron /> : state === "on" && <Text style={{ color }}>✓</Text>}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  outside: { ...StyleSheet.absoluteFill, zIndex: -1 },
  box: {
    position: "absolute",
    minWidth: 180,
    maxWidth: MAX_WIDTH,
    borderRadius: 12,
    borderWidth: StyleSheet.hairlineWidth,
    paddingVertical: 8,
    overflow: "hidden",
    boxShadow: "0 4px 16px rgba(0, 0, 0, 0.18)",
  },
  line: { height: StyleSheet.hairlineWidth, marginVertical: 8 },
  heading: { paddingHorizontal: 16, paddingVertical: 4, ...typeScale.footnote },
  entry: {
    minHeight: ENTRY_HEIGHT,
    flexDirection: "row",
    alignItems: "center",
    gap: 12,
    paddingHorizontal: 16,
    paddingVertical: 8,
  },
  disabled: { opacity: 0.38 },
  icon: { width: 24, height: 24 },
  title: { flexShrink: 1, flexGrow: 1, fontSize: 16, lineHeight: 22 },
});
