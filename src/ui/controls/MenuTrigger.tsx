import { cloneElement, type ReactElement } from "react";
import { Pressable, type PressableProps } from "react-native";
import type { MenuViewProps } from "./menuActions";

interface Props extends Pick<MenuViewProps, "shouldOpenOnLongPress" | "children"> {
  onOpen: () => void;
  width?: number | undefined;
}

/**
 * What stands inside a menu opens it. A button or a row takes the press itself, with its own
 * feedback and for keyboards and screen readers too; for everything else the area around it does.
 */
export function MenuTrigger({ shouldOpenOnLongPress, onOpen, width, children }: Props) {
  const press = shouldOpenOnLongPress ? { onLongPress: onOpen } : { onPress: onOpen };
  const child = children as ReactElement<PressableProps>;
  const { disabled } = child.props;
  return (
    <Pressable
      {...press}
      disabled={disabled}
      accessible={false}
      focusable={false}
      tabIndex={-1}
      android_disableSound
      style={{ width }}
    >
      {cloneElement(child, press)}
    </Pressable>
  );
}
