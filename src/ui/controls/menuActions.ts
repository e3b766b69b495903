/** What stands in a menu, and how its choice is told. */
import type { ReactElement, Ref } from "react";
import type { ColorValue, ImageSourcePropType, StyleProp, ViewStyle } from "react-native";

export interface MenuAction {
  /** Reported when the entry is chosen. The title stands in for a missing one. */
  id?: string;
  title: string;
  /** Said in place of the title where the menu around it can't be seen. */
  fullTitle?: string;
  /** "on" shows a check mark. */
  state?: "on" | "off";
  attributes?: { destructive?: boolean; disabled?: boolean; hidden?: boolean };
  subactions?: readonly MenuAction[];
  /** Shows the subactions in place, under the title. Otherwise they open a menu of their own. */
  displayInline?: boolean;
  /** The name of a system symbol means nothing on Android and shows no icon. */
  image?: ImageSourcePropType | string;
  imageColor?: ColorValue;
  titleColor?: ColorValue;
}

export interface MenuHandle {
  show(): void;
}

export interface MenuViewProps {
  actions: readonly MenuAction[];
  onPressAction?: (event: { nativeEvent: { event: string } }) => void;
  onOpenMenu?: () => void;
  onCloseMenu?: () => void;
  shouldOpenOnLongPress?: boolean;
  /** What opens the menu is as wide as the place where it stands. */
  isRow?: boolean;
  style?: StyleProp<ViewStyle>;
  testID?: string;
  ref?: Ref<MenuHandle>;
  children: ReactElement;
}

export const menuActionId = ({ id, title }: MenuAction) => id ?? title;

export const isSection = ({ displayInline, subactions }: MenuAction) =>
  displayInline === true && subactions !== undefined && subactions.length > 0;

/** A section stands between lines. Neighbours share one, and the edges of the menu need none. */
export const hasLineBefore = (shown: readonly MenuAction[], at: number) =>
  at > 0 && shown.slice(at - 1, at + 1).some(isSection);
