import { useImperativeHandle, useRef, useState } from "react";
import { type MenuAction, type MenuViewProps, menuActionId } from "./menuActions";

/** Whether a menu is open. Opening an open one or closing a closed one tells nobody. */
export function useMenuState(props: MenuViewProps) {
  const { ref, onOpenMenu, onCloseMenu, onPressAction } = props;
  const [expanded, setExpanded] = useState(false);
  const isOpen = useRef(false);
  const move = (open: boolean, tell?: () => void) => {
    if (isOpen.current === open) return;
    isOpen.current = open;
    setExpanded(open);
    tell?.();
  };
  const open = () => move(true, onOpenMenu);
  const close = () => move(false, onCloseMenu);
  const choose = (action: MenuAction) => {
    onPressAction?.({ nativeEvent: { event: menuActionId(action) } });
    close();
  };
  useImperativeHandle(ref, () => ({ show: open }));
  return { expanded, open, close, choose };
}
