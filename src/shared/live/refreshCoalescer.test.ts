import { createRefreshCoalescer } from "./refreshCoalescer";

/** A refresh that ends when told to, and counts how often it began. */
function heldRefresh() {
  const ends: ((failure?: Error) => void)[] = [];
  const refresh = () =>
    new Promise<void>((resolve, reject) => {
      ends.push((failure) => (failure ? reject(failure) : resolve()));
    });
  return { refresh, ends };
}
const settle = () => new Promise((resolve) => setTimeout(resolve, 0));

test("three reasons during one refresh cause exactly one more", async () => {
  const { refresh, ends } = heldRefresh();
  const coalescer = createRefreshCoalescer(refresh);
  const first = coalescer.invalidate();
  await settle();
  const more = [coalescer.invalidate(), coalescer.invalidate(), coalescer.invalidate()];
  ends[0]?.();
  await settle();
  expect(ends).toHaveLength(2);
  ends[1]?.();
  await Promise.all([first, ...more]);
  expect(ends).toHaveLength(2);
});

test("the last refresh decides whether it failed", async () => {
  const { refresh, ends } = heldRefresh();
  const coalescer = createRefreshCoalescer(refresh);
  const recovered = coalescer.invalidate();
  await settle();
  void coalescer.invalidate();
  ends[0]?.(new Error("offline"));
  await settle();
  ends[1]?.();
  await expect(recovered).resolves.toBeUndefined();

  const failed = coalescer.invalidate();
  await settle();
  ends[2]?.(new Error("offline"));
  await expect(failed).rejects.toThrow("offline");
});

test("nothing begins once it is disposed", async () => {
  const { refresh, ends } = heldRefresh();
  const coalescer = createRefreshCoalescer(refresh);
  void coalescer.invalidate();
  await settle();
  void coalescer.invalidate();
  coalescer.dispose();
  ends[0]?.();
  await coalescer.invalidate();
  expect(ends).toHaveLength(1);
});
