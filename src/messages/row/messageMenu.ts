/** The menu of the message that was pressed long. It is drawn above all screens. */
import type { ComponentProps } from "react";
import { createStore } from "@/shared/state/store";
import type { NativeSymbol } from "@/ui/controls/NativeSymbol";

export interface MenuItem {
  name: string;
  text: string;
  icon: ComponentProps<typeof NativeSymbol>["android"];
  onPress: () => void;
}

export interface MessageMenu {
  /** Where the finger is, in the window. */
  anchor: { x: number; y: number };
  reactions: readonly { emoji: string; onPress: () => void }[];
  groups: readonly (readonly MenuItem[])[];
}

const menu = createStore<MessageMenu | undefined>(undefined);

export const presentMessageMenu = menu.set;
export const closeMessageMenu = () => menu.set(undefined);
export const getMessageMenu = menu.get;
export const subscribeMessageMenu = menu.subscribe;

const MARGIN = 12;

interface Place {
  width: number;
  height: number;
  insets: { top: number; bottom: number; left: number; right: number };
  anchor: MessageMenu["anchor"];
  /** 0 before the menu has been measured. */
  measuredHeight: number;
  maxWidth: number;
}

/** Around the finger, and always within the safe area. */
export function messageMenuPlacement(place: Place) {
  const { width, height, insets, anchor, measuredHeight, maxWidth } = place;
  const leftMargin = Math.min(width, insets.left + MARGIN);
  const topMargin = Math.min(height, insets.top + MARGIN);
  const right = width - insets.right - MARGIN;
  const bottom = height - insets.bottom - MARGIN;
  const menuWidth = Math.max(0, Math.min(maxWidth, right - leftMargin));
  const maxHeight = Math.max(0, bottom - topMargin);
  const shown = Math.min(measuredHeight, maxHeight);
  return {
    left: Math.max(leftMargin, Math.min(anchor.x - menuWidth / 2, right - menuWidth)),
    top: Math.max(topMargin, Math.min(anchor.y - shown / 3, bottom - shown)),
    menuWidth,
    maxHeight,
  };
}
