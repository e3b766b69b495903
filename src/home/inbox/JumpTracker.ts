/**
 * Follows which rows of the inbox are in view, and leads to those that are not. Rows that the list
 * has not drawn yet have no known place: a jump to one aims at a guess, and again at every
 * measurement until the list has settled.
 */
import { createStore } from "@/shared/state/store";
import {
  estimateRowLayout,
  type JumpDirection,
  jumpOffset,
  type RowLayout,
  type VisibleRange,
  visibleRange,
} from "./jumpLayout";

const SETTLED_AFTER_MS = 600;
const GIVES_UP_AFTER_MS = 2_000;

interface PendingJump {
  key: string;
  direction: JumpDirection;
  /** When the row was first measured. */
  landedAt?: number;
  /** A measurement after that no longer belongs to the jump. */
  until?: number;
}

interface ScrollState {
  offset: number;
  viewportHeight: number;
  contentHeight: number;
}

export class JumpTracker {
  readonly range = createStore<VisibleRange | undefined>(undefined);
  bottomInset = 0;
  private keys: readonly string[] = [];
  private readonly layouts = new Map<string, RowLayout>();
  private scroll: ScrollState = { offset: 0, viewportHeight: 0, contentHeight: 0 };
  private jump: PendingJump | undefined;

  constructor(private readonly scrollTo: (offset: number) => void) {}

  setKeys(keys: readonly string[]) {
    const positions = new Map(keys.map((key, index) => [key, index]));
    for (const [index, key] of this.keys.entries()) {
      if (positions.get(key) !== index) this.layouts.delete(key);
    }
    if (this.jump && !positions.has(this.jump.key)) this.jump = undefined;
    this.keys = keys;
    this.look();
  }

  scrolled(scroll: Partial<ScrollState>) {
    const before = this.scroll.contentHeight;
    this.scroll = { ...this.scroll, ...scroll };
    if (this.scroll.contentHeight !== before) this.aimAgain();
    this.look();
  }

  measured(key: string, layout: RowLayout) {
    this.layouts.set(key, layout);
    if (this.jump?.key === key) this.aimAgain();
    this.look();
  }

  /** The reader has taken over. */
  cancelJump() {
    this.jump = undefined;
  }

  jumpTo(index: number, direction: JumpDirection) {
    const key = this.keys[index];
    if (key === undefined) return;
    const layout = this.layouts.get(key);
    this.jump = layout ? undefined : { key, direction };
    this.scrollToRow(key, direction, layout ?? estimateRowLayout(this.measuredRows, index));
  }

  private aimAgain() {
    const layout = this.jump && this.layouts.get(this.jump.key);
    if (!this.jump || !layout) return;
    const now = Date.now();
    this.jump.landedAt ??= now;
    if (this.jump.until !== undefined && now > this.jump.until) {
      this.jump = undefined;
      return;
    }
    this.jump.until = Math.min(now + SETTLED_AFTER_MS, this.jump.landedAt + GIVES_UP_AFTER_MS);
    this.scrollToRow(this.jump.key, this.jump.direction, layout);
  }

  private get measuredRows() {
    return [...this.layouts.values()];
  }

  private scrollToRow(key: string, direction: JumpDirection, layout: RowLayout) {
    const rowsAfter = this.keys.length - 1 - this.keys.indexOf(key);
    const { height } = estimateRowLayout(this.measuredRows, 0);
    const { viewportHeight, contentHeight } = this.scroll;
    const room = {
      viewportHeight,
      // The list may know only a part of its height yet, which must not cut the jump short.
      contentHeight: Math.max(contentHeight, layout.y + layout.height + rowsAfter * height),
      bottomInset: this.bottomInset,
    };
    this.scrollTo(jumpOffset(direction, layout, room, rowsAfter === 0));
  }

  private look() {
    const { offset, viewportHeight } = this.scroll;
    if (viewportHeight === 0) return;
    const window = { top: offset, bottom: offset + viewportHeight - this.bottomInset };
    const layouts = this.keys.map((key) => this.layouts.get(key));
    const isPulledDown = offset < -1;
    const range = isPulledDown ? undefined : visibleRange(layouts, window);
    const known = this.range.get();
    if (range?.first !== known?.first || range?.last !== known?.last) this.range.set(range);
  }
}
