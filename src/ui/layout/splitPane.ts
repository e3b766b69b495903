/** Where the inbox stands beside the screens, how wide it is, and what a hinge changes about that. */
import { secureStorage } from "@/platform/secureStorage";
import { createStore } from "@/shared/state/store";

/** One hinge or fold of the display, in the window's own coordinates. */
export interface FoldRegion {
  x: number;
  y: number;
  width: number;
  height: number;
}

const SPLIT_WIDTH = 600;
const PANE_LEAST = 240;
const CONTENT_LEAST = 360;
const TABLETOP_HALF_LEAST = 160;
export const READABLE_COLUMN_WIDTH = 720;

export const splitsWindow = (width: number) => width >= SPLIT_WIDTH;

export function inboxPaneWidth(windowWidth: number, chosen?: number): number {
  const wanted = chosen ?? Math.min(380, Math.max(300, windowWidth / 3));
  const most = Math.max(PANE_LEAST, windowWidth - CONTENT_LEAST);
  return Math.round(Math.min(most, Math.max(PANE_LEAST, wanted)));
}

export function crossesWindow({ x, y, width, height }: FoldRegion, w: number, h: number): boolean {
  const isSound = [x, y, width, height].every(Number.isFinite) && width >= 0 && height >= 0;
  return isSound && x < w && x + width > 0 && y < h && y + height > 0;
}

export interface SplitPaneLayout {
  inboxWidth: number;
  /** The width of the hinge between the pane and the content. */
  gap: number;
  folded: boolean;
}

/** A hinge that runs from top to bottom outweighs the width that the user chose. */
export function splitPaneLayout(
  w: number,
  h: number,
  chosen: number | undefined,
  regions: readonly FoldRegion[],
): SplitPaneLayout {
  const hinge = regions.find(
    (region) =>
      crossesWindow(region, w, h) &&
      region.height > region.width &&
      region.x >= PANE_LEAST &&
      w - region.x - region.width >= CONTENT_LEAST,
  );
  return splitsWindow(w) && hinge
    ? { inboxWidth: hinge.x, gap: hinge.width, folded: true }
    : { inboxWidth: inboxPaneWidth(w, chosen), gap: 0, folded: false };
}

/** A hinge from side to side divides the screen into what is looked at and what is touched. */
export function tabletopLayout(w: number, h: number, regions: readonly FoldRegion[]) {
  const hinge = regions.find(
    (region) =>
      crossesWindow(region, w, h) &&
      region.width > region.height &&
      region.y >= TABLETOP_HALF_LEAST &&
      h - region.y - region.height >= TABLETOP_HALF_LEAST,
  );
  return hinge ? { top: hinge.y, gap: hinge.height } : null;
}

export const readableGutter = (width: number, inset = 0) =>
  Math.max(0, inset, (width - READABLE_COLUMN_WIDTH) / 2);

/** Paddings that centre a readable column between the insets. */
export function readableGutters(width: number, { left, right }: { left: number; right: number }) {
  const extra = Math.max(0, (width - left - right - READABLE_COLUMN_WIDTH) / 2);
  return { left: left + extra, right: right + extra };
}

/** Whether a screen closes when another space is picked beside it. */
export const closesSplitPane = (path: string, spaceAtOpen: string | null, picked: string) =>
  path !== "/" && picked !== spaceAtOpen;

const WIDTH_KEY = "tuvi.inbox-width";

interface PaneState {
  hidden: boolean;
  chosenWidth: number | undefined;
}

export const pane = createStore<PaneState>({ hidden: false, chosenWidth: undefined });

export function setInboxHidden(hidden: boolean) {
  if (pane.get().hidden !== hidden) pane.set({ ...pane.get(), hidden });
}

export function chooseInboxWidth(width: number) {
  const chosenWidth = Math.round(width);
  pane.set({ ...pane.get(), chosenWidth });
  secureStorage.set(WIDTH_KEY, String(chosenWidth)).catch(() => {});
}

/** A width that was chosen while this was reading stays. */
export async function loadInboxWidth(): Promise<void> {
  const stored = Number(await secureStorage.get(WIDTH_KEY).catch(() => null));
  const { chosenWidth } = pane.get();
  if (Number.isFinite(stored) && stored > 0 && chosenWidth === undefined) {
    pane.set({ ...pane.get(), chosenWidth: stored });
  }
}
