/** The menu as Android draws it. */
import {
  DropdownMenu,
  DropdownMenuItem,
  HorizontalDivider,
  Host,
  Icon,
  RNHostView,
  Text,
  useMaterialColors,
} from "@expo/ui/jetpack-compose";
import { Fragment, useLayoutEffect, useRef, useState } from "react";
import { type ColorValue, type LayoutChangeEvent, View } from "react-native";
import { useResolvedAppearance } from "../theme/useTheme";
import { MenuTrigger } from "./MenuTrigger";
import {
  hasLineBefore,
  isSection,
  type MenuAction,
  type MenuViewProps,
  menuActionId,
} from "./menuActions";
import { useMenuState } from "./useMenuState";

export default function ComposeMenuView(props: MenuViewProps) {
  const { actions, shouldOpenOnLongPress, isRow, style, testID, children } = props;
  const { expanded, open, close, choose } = useMenuState(props);
  const hasOpened = useHasOpened(expanded);
  const { width, ...place } = useWidth(isRow);
  return (
    <View {...place} style={style} testID={testID}>
      <Host matchContents colorScheme={useResolvedAppearance()}>
        <DropdownMenu
          expanded={expanded}
          onDismissRequest={close}
          properties={{ clippingEnabled: false }}
        >
          <DropdownMenu.Trigger>
            <RNHostView matchContents>
              <MenuTrigger
                shouldOpenOnLongPress={shouldOpenOnLongPress}
                onOpen={open}
                width={width}
              >
                {children}
              </MenuTrigger>
            </RNHostView>
          </DropdownMenu.Trigger>
          <DropdownMenu.Items>
            {hasOpened && <MenuItems actions={actions} onChoose={choose} />}
          </DropdownMenu.Items>
        </DropdownMenu>
      </Host>
    </View>
  );
}

/** Most menus of a page are never opened. An opened one keeps its entries, as it fades when it closes. */
function useHasOpened(expanded: boolean) {
  const hasOpened = useRef(false);
  hasOpened.current ||= expanded;
  return hasOpened.current;
}

/**
 * The menu fits itself to what stands inside, so a row has to be told how wide it is: before it is
 * first drawn, and again when the window changes.
 */
function useWidth(isRow = false) {
  const ref = useRef<View>(null);
  const [width, setWidth] = useState<number>();
  useLayoutEffect(() => {
    if (isRow) ref.current?.measure((_x, _y, measured) => setWidth(measured || undefined));
  }, [isRow]);
  const onLayout = ({ nativeEvent }: LayoutChangeEvent) => setWidth(nativeEvent.layout.width);
  return { ref, width, onLayout: isRow ? onLayout : undefined };
}

interface ItemsProps {
  actions: readonly MenuAction[];
  onChoose: (action: MenuAction) => void;
}

function MenuItems({ actions, onChoose }: ItemsProps) {
  return actions
    .filter(({ attributes }) => !attributes?.hidden)
    .map((action, at, shown) => (
      <Fragment key={menuActionId(action)}>
        {hasLineBefore(shown, at) && <HorizontalDivider />}
        <MenuActionItem action={action} onChoose={onChoose} />
      </Fragment>
    ));
}

function MenuActionItem({
  action,
  onChoose,
}: Omit<ItemsProps, "actions"> & { action: MenuAction }) {
  const { subactions = [] } = action;
  if (subactions.length === 0) return <Entry action={action} onPress={() => onChoose(action)} />;
  if (!isSection(action)) return <Submenu action={action} onChoose={onChoose} />;
  return (
    <>
      <DropdownMenuItem enabled={false}>
        <DropdownMenuItem.Text>
          <Text style={{ typography: "labelMedium" }}>{action.title}</Text>
        </DropdownMenuItem.Text>
      </DropdownMenuItem>
      <MenuItems actions={subactions} onChoose={onChoose} />
    </>
  );
}

function Submenu({ action, onChoose }: Omit<ItemsProps, "actions"> & { action: MenuAction }) {
  const [expanded, setExpanded] = useState(false);
  const hasOpened = useHasOpened(expanded);
  const choose = (chosen: MenuAction) => {
    setExpanded(false);
    onChoose(chosen);
  };
  return (
    <DropdownMenu expanded={expanded} onDismissRequest={() => setExpanded(false)}>
      <DropdownMenu.Trigger>
        <Entry action={{ ...action, state: "off" }} onPress={() => setExpanded(true)} />
      </DropdownMenu.Trigger>
      <DropdownMenu.Items>
        {hasOpened && <MenuItems actions={action.subactions ?? []} onChoose={choose} />}
      </DropdownMenu.Items>
    </DropdownMenu>
  );
}

function Entry({ action, onPress }: { action: MenuAction; onPress: () => void }) {
  const { title, state, attributes, image, imageColor, titleColor } = action;
  const { error } = useMaterialColors();
  const iconColor = attributes?.destructive ? error : undefined;
  return (
    <DropdownMenuItem
      enabled={!attributes?.disabled}
      elementColors={elementColors(titleColor ?? iconColor, iconColor)}
      onClick={onPress}
    >
      <DropdownMenuItem.Text>
        <Text>{title}</Text>
      </DropdownMenuItem.Text>
      {image && typeof image !== "string" && (
        <DropdownMenuItem.LeadingIcon>
          <Icon source={image} tint={imageColor} size={24} />
        </DropdownMenuItem.LeadingIcon>
      )}
      {state === "on" && (
        <DropdownMenuItem.TrailingIcon>
          <Text>✓</Text>
        </DropdownMenuItem.TrailingIcon>
      )}
    </DropdownMenuItem>
  );
}

/** Absent colours leave the menu's own. */
const elementColors = (text: ColorValue | undefined, icon: ColorValue | undefined) => ({
  ...(text && { textColor: text, disabledTextColor: text }),
  ...(icon && { leadingIconColor: icon, disabledLeadingIconColor: icon }),
});
