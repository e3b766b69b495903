/**
 * Follows which rows of the inbox are in view, and leads to those that are not. The list draws its
 * rows little by little, and ends at the last one drawn. So a jump may have to aim at a guess, or
 * further than the list can scroll yet: it aims again at every measurement until the list has
 * settled.
 */
import { createStore } from "@/shared/state/store";
import {
  estimateRowLayout,
  type JumpDirection,
  jumpOffset,
  type RowLayout,
  USUAL_ROW_HEIGHT,
  type VisibleRange,
  visibleRange,
} from "./jumpLayout";

const SETTLED_AFTER_MS = 600;
const GIVES_UP_AFTER_MS = 2_000;

interface RowTarget {
  key: string;
  direction: JumpDirection;
}

interface PendingJump {
  /** A row, or a place that the reader comes back to. */
  target: RowTarget | number;
  /** When the row was first measured and within reach. */
  landedAt?: number;
  /** A measurement after this time no longer belongs to the jump. */
  until?: number;
}

interface ScrollState {
  offset: number;
  viewportHeight: number;
  contentHeight: number;
}

export class JumpTracker {
  readonly range = createStore<VisibleRange | undefined>(undefined);
  /** The reader has left the top. */
  readonly isAway = createStore(false);
  /** A jump leads to a row that isn't drawn yet, or has just come there. */
  readonly isJumpingAhead = createStore(false);
  bottomInset = 0;
  private keys: readonly string[] = [];
  private readonly layouts = new Map<string, RowLayout>();
  private scroll: ScrollState = { offset: 0, viewportHeight: 0, contentHeight: 0 };
  private jump: PendingJump | undefined;

  constructor(private readonly scrollTo: (offset: number, animated: boolean) => void) {}

  get offset(): number {
    const { target, landedAt } = this.jump ?? {};
    const isOnTheWay = typeof target === "number" && landedAt === undefined;
    return isOnTheWay ? target : this.scroll.offset;
  }

  setKeys(keys: readonly string[]) {
    const positions = new Map(keys.map((key, index) => [key, index]));
    for (const [index, key] of this.keys.entries()) {
      if (positions.get(key) !== index) this.layouts.delete(key);
    }
    const key = this.keyOfJump();
    if (key !== undefined && !positions.has(key)) this.cancelJump();
    this.keys = keys;
    this.look();
  }

  scrolled(scroll: Partial<ScrollState>) {
    const before = this.scroll.contentHeight;
    this.scroll = { ...this.scroll, ...scroll };
    this.isAway.set(this.scroll.offset > USUAL_ROW_HEIGHT);
    if (this.scroll.contentHeight !== before) this.aim();
    this.look();
  }

  measured(key: string, layout: RowLayout) {
    this.layouts.set(key, layout);
    if (this.keyOfJump() === key) this.aim();
    this.look();
  }

  /** The reader has taken over. */
  cancelJump() {
    this.jump = undefined;
    this.isJumpingAhead.set(false);
  }

  jumpTo(index: number, direction: JumpDirection) {
    const key = this.keys[index];
    if (key === undefined) return;
    this.jump = { target: { key, direction } };
    this.isJumpingAhead.set(!this.layouts.has(key));
    this.aim();
  }

  returnTo(offset: number) {
    if (offset === 0) return;
    this.jump = { target: offset };
    this.aim();
  }

  private keyOfJump(): string | undefined {
    const target = this.jump?.target;
    return typeof target === "object" ? target.key : undefined;
  }

  private aim() {
    const { jump } = this;
    if (!jump) return;
    const now = Date.now();
    if (jump.until !== undefined && now > jump.until) return this.cancelJump();
    const { target } = jump;
    const isReturn = typeof target === "number";
    const offset = isReturn ? target : this.offsetFor(target);
    if ((isReturn || this.layouts.has(target.key)) && this.isWithinReach(offset)) {
      if (jump.landedAt === undefined) {
        jump.landedAt = now;
        setTimeout(() => this.jump === jump && this.isJumpingAhead.set(false), SETTLED_AFTER_MS);
      }
      jump.until = Math.min(now + SETTLED_AFTER_MS, jump.landedAt + GIVES_UP_AFTER_MS);
    }
    this.scrollTo(offset, !isReturn);
    // The list is there already, but says so only later. Meanwhile the phone may be turned again.
    const reach = this.scroll.contentHeight - this.scroll.viewportHeight;
    if (isReturn && offset <= reach) this.scroll = { ...this.scroll, offset };
  }

  private offsetFor({ key, direction }: RowTarget): number {
    const index = this.keys.indexOf(key);
    const measured = [...this.layouts.values()];
    const layout = this.layouts.get(key) ?? estimateRowLayout(measured, index);
    const rowsAfter = this.keys.length - 1 - index;
    const { height } = estimateRowLayout(measured, 0);
    const { viewportHeight, contentHeight } = this.scroll;
    const room = {
      viewportHeight,
      contentHeight: Math.max(contentHeight, layout.y + layout.height + rowsAfter * height),
      bottomInset: this.bottomInset,
    };
    return jumpOffset(direction, layout, room, rowsAfter === 0);
  }

  private isWithinReach(offset: number): boolean {
    const last = this.keys.at(-1);
    if (last !== undefined && this.layouts.has(last)) return true;
    const { viewportHeight, contentHeight } = this.scroll;
    return offset <= contentHeight - viewportHeight + this.bottomInset;
  }

  private look() {
    const { offset, viewportHeight } = this.scroll;
    if (viewportHeight === 0) return;
    const window = { top: offset, bottom: offset + viewportHeight - this.bottomInset };
    const layouts = this.keys.map((key) => this.layouts.get(key));
    const isPulledDown = offset < -1;
    const range = isPulledDown ? undefined : visibleRange(layouts, window);
    const known = this.range.get();
    // At first the rows are measured one after the other, and what is in view seems to lie below it.
    const next = range && range.last + 1;
    if (!known && next !== undefined && next < layouts.length && !layouts[next]) return;
    if (range?.first !== known?.first || range?.last !== known?.last) this.range.set(range);
  }
}
