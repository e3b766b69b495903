import { MenuView } from "./MenuView";
import type { MenuAction } from "./menuActions";
import { type RowProps, SettingsRow } from "./SettingsGroup";

interface Props extends RowProps {
  actions: readonly MenuAction[];
  onAction: (id: string) => void;
}

/** A settings row that opens a menu. */
export function SettingsMenuRow({ actions, onAction, ...row }: Props) {
  return (
    <MenuView
      isRow
      actions={actions}
      onPressAction={({ nativeEvent }) => onAction(nativeEvent.event)}
    >
      <SettingsRow accessibilityRole="button" chevron="down" {...row} />
    </MenuView>
  );
}
