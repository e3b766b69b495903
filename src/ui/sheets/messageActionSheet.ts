/** The one sheet of choices that may be open. An action runs once, after its sheet has closed. */
import { createListeners } from "@/shared/state/store";

export interface SheetAction {
  text: string;
  onPress?: () => void;
  style?: "default" | "cancel" | "destructive";
}

export interface MessageActionSheet {
  actions: readonly SheetAction[];
  title?: string | undefined;
  colorScheme: "light" | "dark";
  /** The current choice. */
  selected?: number | undefined;
}

let current: MessageActionSheet | null = null;
let isSelecting = false;
let hasHost = false;
const listeners = createListeners();

function put(sheet: MessageActionSheet | null) {
  current = sheet;
  isSelecting = false;
  listeners.tell();
}

export const subscribeMessageActionSheet = listeners.add;
export const getMessageActionSheet = () => current;

/** Gives the function that says that the host has gone, and any sheet with it. */
export function mountMessageActionSheetHost(): () => void {
  hasHost = true;
  return () => {
    hasHost = false;
    put(null);
  };
}

/** False when nobody could draw the sheet. */
export function showMessageActionSheet(sheet: MessageActionSheet): boolean {
  if (hasHost) put(sheet);
  return hasHost;
}

export function dismissMessageActionSheet(sheet: MessageActionSheet) {
  if (sheet === current) put(null);
}

export async function selectMessageActionSheet(
  sheet: MessageActionSheet,
  index: number,
  hide: () => Promise<void>,
): Promise<void> {
  const action = sheet.actions[index];
  if (sheet !== current || isSelecting || !action) return;
  isSelecting = true;
  try {
    await hide();
  } catch {
    return dismissMessageActionSheet(sheet);
  }
  if (sheet !== current) return;
  dismissMessageActionSheet(sheet);
  action.onPress?.();
}
