import { JumpTracker } from "./JumpTracker";

describe("a jump to a row that was never drawn", () => {
  const keys = Array.from({ length: 50 }, (_, at) => `row-${at}`);

  function listWithJump() {
    const offsets: number[] = [];
    const tracker = new JumpTracker((offset) => offsets.push(offset));
    tracker.setKeys(keys);
    tracker.scrolled({ viewportHeight: 500 });
    tracker.measured("row-0", { y: 0, height: 80 });
    tracker.jumpTo(30, "below");
    return { tracker, offsets };
  }

  beforeEach(() => jest.useFakeTimers());
  afterEach(() => jest.useRealTimers());

  test("aims at a guess, then at every measurement until they hold still", () => {
    const { tracker, offsets } = listWithJump();
    tracker.scrolled({ contentHeight: 3600 });
    offsets.length = 0;
    tracker.measured("row-30", { y: 2300, height: 72 });
    jest.advanceTimersByTime(500);
    tracker.measured("row-30", { y: 2310, height: 72 });
    jest.advanceTimersByTime(700);
    tracker.measured("row-30", { y: 9999, height: 72 });
    expect(offsets).toEqual([2300 - 54, 2310 - 54]);
  });

  test("goes on when the list has grown as far as the row", () => {
    const { tracker, offsets } = listWithJump();
    tracker.measured("row-30", { y: 2300, height: 72 });
    tracker.scrolled({ contentHeight: 2400 });
    jest.advanceTimersByTime(5_000);
    tracker.scrolled({ contentHeight: 3600 });
    expect(offsets).toEqual([30 * 80 - 54, 2300 - 54, 2300 - 54, 2300 - 54]);
  });

  test("wants all rows to be drawn until it has come to rest", () => {
    const { tracker } = listWithJump();
    expect(tracker.isJumpingAhead.get()).toBe(true);
    tracker.scrolled({ contentHeight: 3600 });
    tracker.measured("row-30", { y: 2300, height: 72 });
    expect(tracker.isJumpingAhead.get()).toBe(true);
    jest.advanceTimersByTime(700);
    expect(tracker.isJumpingAhead.get()).toBe(false);
  });

  test("a reader comes back to their place as soon as the list reaches that far", () => {
    const offsets: number[] = [];
    const tracker = new JumpTracker((offset) => offsets.push(offset));
    tracker.setKeys(keys);
    tracker.returnTo(1200);
    tracker.scrolled({ viewportHeight: 500, contentHeight: 900 });
    expect(tracker.offset).toBe(1200);
    tracker.scrolled({ contentHeight: 3600 });
    expect(tracker.offset).toBe(1200);
    expect(offsets).toEqual([1200, 1200, 1200]);
    jest.advanceTimersByTime(3_000);
    tracker.scrolled({ offset: 300, contentHeight: 3700 });
    expect(offsets).toHaveLength(3);
    expect(tracker.offset).toBe(300);
  });

  test.each<[string, (tracker: JumpTracker) => void]>([
    ["the reader drags the list", (tracker) => tracker.cancelJump()],
    ["the chat leaves the list", (tracker) => tracker.setKeys(keys.slice(0, 30))],
  ])("ends when %s", (_, happens) => {
    const { tracker, offsets } = listWithJump();
    happens(tracker);
    tracker.measured("row-30", { y: 2300, height: 72 });
    expect(offsets).toHaveLength(1);
  });
});

test("nothing is told of the view before all its rows are measured", () => {
  const tracker = new JumpTracker(() => {});
  const told: unknown[] = [];
  tracker.range.subscribe(() => told.push(tracker.range.get()));
  tracker.setKeys(["a", "b", "c", "d"]);
  tracker.scrolled({ viewportHeight: 150 });
  for (const [at, key] of ["a", "b", "c"].entries()) {
    tracker.measured(key, { y: at * 72, height: 72 });
  }
  expect(told).toEqual([{ first: 0, last: 1 }]);
});
