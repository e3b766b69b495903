/** Tells two taps from a scroll, a long press and two single taps. Times are in milliseconds. */
export interface TouchPoint {
  x: number;
  y: number;
  time: number;
}

const SLOP = 10;
const PRESS_MS = 250;
/** From the first release to the second press. */
const GAP_MS = 300;
const TAP_RADIUS = 40;

const distance = (a: TouchPoint, b: TouchPoint) => Math.hypot(a.x - b.x, a.y - b.y);

export function createDoubleTapDetector() {
  let press: TouchPoint | undefined;
  let lastTap: TouchPoint | undefined;
  const cancel = () => {
    press = undefined;
    lastTap = undefined;
  };
  return {
    cancel,
    start(point: TouchPoint) {
      press = point;
    },
    /** True when the finger has gone too far for a tap. */
    move(point: TouchPoint): boolean {
      const isDrag = press !== undefined && distance(press, point) > SLOP;
      if (isDrag) cancel();
      return isDrag;
    },
    /** True when this was the second tap of two. */
    end(point: TouchPoint): boolean {
      const [started, before] = [press, lastTap];
      cancel();
      const isTap =
        started && point.time - started.time <= PRESS_MS && distance(started, point) <= SLOP;
      if (!isTap) return false;
      const isSecond =
        before && started.time - before.time <= GAP_MS && distance(before, point) <= TAP_RADIUS;
      if (!isSecond) lastTap = point;
      return isSecond === true;
    },
  };
}
