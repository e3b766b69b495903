/**
 * A row that also has a menu: it opens on a long press. A screen reader, which can't press and hold,
 * gets the same entries as actions of the row.
 */
import type { ReactElement } from "react";
import type { AccessibilityActionEvent, AccessibilityActionInfo } from "react-native";
import { MenuView } from "./MenuView";
import { type MenuAction, menuActionId } from "./menuActions";

interface Props {
  actions: readonly MenuAction[];
  onAction: (id: string) => void;
  /** Gets what the row has to pass on to its `Pressable`. */
  children: (row: {
    accessibilityActions: readonly AccessibilityActionInfo[];
    onAccessibilityAction: (event: AccessibilityActionEvent) => void;
  }) => ReactElement;
}

export function RowMenu({ actions, onAction, children }: Props) {
  const accessibilityActions = menuLeaves(actions).map((action) => ({
    name: menuActionId(action),
    label: action.fullTitle ?? action.title,
  }));
  return (
    <MenuView
      isRow
      shouldOpenOnLongPress
      actions={actions}
      onPressAction={({ nativeEvent }) => onAction(nativeEvent.event)}
    >
      {children({
        accessibilityActions,
        onAccessibilityAction: ({ nativeEvent }) => onAction(nativeEvent.actionName),
      })}
    </MenuView>
  );
}

/** What can be chosen, submenus flattened. */
const menuLeaves = (actions: readonly MenuAction[]): MenuAction[] =>
  actions
    .filter(({ attributes }) => !attributes?.hidden && !attributes?.disabled)
    .flatMap((action) => (action.subactions?.length ? menuLeaves(action.subactions) : [action]));
