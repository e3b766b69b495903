/** The bar above the inbox: the account, the bots' activity, search, and what can be begun. */
import { router } from "expo-router";
import { memo, type ReactNode } from "react";
import {
  ActivityIndicator,
  Pressable,
  type PressableProps,
  StyleSheet,
  Text,
  View,
} from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useI18n } from "@/i18n/useI18n";
import { MenuView } from "@/ui/controls/MenuView";
import { NativeSymbol } from "@/ui/controls/NativeSymbol";
import { mobileTokens } from "@/ui/theme/appearanceStore";
import { native, useMobileTokens, useThemedStyles } from "@/ui/theme/useTheme";
import { fontWeight } from "@/ui/tokens/tokens";
import { type CreateAction, createMenuActions } from "./createMenu";

interface InboxHeaderProps {
  initials: string;
  activityMode: boolean;
  toggleActivityMode: () => void;
  runCreateAction: (action: CreateAction) => void;
  /** A new bot is being made. */
  isCreating: boolean;
  /** Keep the buttons in line with the rows, which form a readable column on a wide screen. */
  columnInsets: { left: number; right: number };
}

const EDGE = 16;
const LEAST_TOP_INSET = 20;

export const InboxHeader = memo(function InboxHeader(props: InboxHeaderProps) {
  const { initials, activityMode, toggleActivityMode, runCreateAction, columnInsets } = props;
  const { t } = useI18n();
  const { top } = useSafeAreaInsets();
  const { foreground, primaryForeground } = useMobileTokens();
  const styles = useThemedStyles(createStyles);
  const place = {
    paddingTop: Math.max(top, LEAST_TOP_INSET) + 8,
    paddingLeft: EDGE + columnInsets.left,
    paddingRight: EDGE + columnInsets.right,
  };
  return (
    <View style={[styles.header, place]}>
      <View style={styles.plate}>
        <HeaderButton accessibilityLabel={t("Account")} onPress={() => router.push("/account")}>
          <Text style={styles.initials}>{initials}</Text>
        </HeaderButton>
      </View>
      <View style={styles.plate}>
        <HeaderButton
          accessibilityLabel={t("Activity")}
          active={activityMode}
          onPress={toggleActivityMode}
        >
          <NativeSymbol
            android={activityMode ? "notifications" : "notifications-outline"}
            size={17}
            color={activityMode ? primaryForeground : foreground}
          />
        </HeaderButton>
        <HeaderButton
          accessibilityLabel={t("Search")}
          testID="home-search-button"
          onPress={() => router.push("/search")}
        >
          <NativeSymbol android="search" size={17} />
        </HeaderButton>
        <CreateMenu onChoose={runCreateAction} isBusy={props.isCreating} />
      </View>
    </View>
  );
});

interface CreateMenuProps {
  onChoose: (action: CreateAction) => void;
  isBusy: boolean;
}

function CreateMenu({ onChoose, isBusy }: CreateMenuProps) {
  const { t } = useI18n();
  const styles = useThemedStyles(createStyles);
  const actions = createMenuActions();
  return (
    <MenuView
      actions={actions}
      style={styles.createMenu}
      onPressAction={({ nativeEvent: { event } }) => {
        const action = actions.find(({ id }) => id === event);
        if (action) onChoose(action.id);
      }}
    >
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={isBusy ? t("Creating…") : t("Create")}
        accessibilityState={{ busy: isBusy }}
        style={styles.createAnchor}
      >
        {isBusy ? (
          <ActivityIndicator size="small" color={native.label} />
        ) : (
          <NativeSymbol android="add" size={18} />
        )}
      </Pressable>
    </MenuView>
  );
}

interface HeaderButtonProps extends Pick<PressableProps, "accessibilityLabel" | "testID"> {
  /** Only for a button that switches something on and off. */
  active?: boolean;
  onPress: () => void;
  children: ReactNode;
}

function HeaderButton({ active, children, ...pressable }: HeaderButtonProps) {
  const styles = useThemedStyles(createStyles);
  return (
    <Pressable
      {...pressable}
      accessibilityRole="button"
      accessibilityState={{ checked: active }}
      aria-pressed={active}
      hitSlop={4}
      style={({ pressed }) => [styles.button, pressed && styles.pressed, active && styles.active]}
    >
      {children}
    </Pressable>
  );
}

const PLATE = 44;
const BUTTON = 40;
/** How far the menu opens below the button. Its anchor reaches that much further down. */
const CREATE_MENU_GAP = 6;

const createStyles = () =>
  StyleSheet.create({
    header: { flexDirection: "row", justifyContent: "space-between", paddingBottom: 10 },
    plate: {
      flexDirection: "row",
      minHeight: PLATE,
      padding: (PLATE - BUTTON) / 2,
      borderRadius: PLATE / 2,
      backgroundColor: native.fillPressed,
    },
    button: {
      width: BUTTON,
      height: BUTTON,
      borderRadius: BUTTON / 2,
      alignItems: "center",
      justifyContent: "center",
      overflow: "hidden",
    },
    pressed: { backgroundColor: native.fill },
    active: { backgroundColor: mobileTokens().primary },
    initials: { color: native.label, fontSize: 15, fontWeight: fontWeight.semibold },
    createMenu: { marginBottom: -CREATE_MENU_GAP },
    createAnchor: {
      width: BUTTON,
      height: BUTTON + CREATE_MENU_GAP,
      paddingBottom: CREATE_MENU_GAP,
      alignItems: "center",
      justifyContent: "center",
    },
  });
