/** While a reply grows, its own row is drawn again and again, but no other row and not the composer. */
import { report, withSlowPhone } from "./slowPhone";

/** What React shows of itself to developers. Rows and the composer are known by their props. */
interface Fiber {
  flags: number;
  child: Fiber | null;
  sibling: Fiber | null;
  memoizedProps: { message?: { id: string }; actions?: unknown; composerPrompt?: string } | null;
}
/** How often each row was drawn, by the id of its message, and the "composer". */
type Draws = Record<string, number>;
type Watched = typeof globalThis & { draws: Draws };

/** Counts in the page how often React draws each row, and the composer. */
function watchDraws() {
  const HAS_DRAWN = 1;
  const draws: Draws = {};
  const seen = new Map<string, Fiber>();
  const visit = (fiber: Fiber | null) => {
    for (let each = fiber; each; each = each.sibling) {
      const { message, actions, composerPrompt } = each.memoizedProps ?? {};
      const id = composerPrompt ? "composer" : actions ? message?.id : undefined;
      if (!id) {
        visit(each.child);
        continue;
      }
      // React leaves the very same fiber where it has not even looked.
      const isNew = seen.get(id) !== each;
      seen.set(id, each);
      if (isNew && each.flags & HAS_DRAWN) draws[id] = (draws[id] ?? 0) + 1;
    }
  };
  Object.assign(globalThis, {
    draws,
    __REACT_DEVTOOLS_GLOBAL_HOOK__: {
      supportsFiber: true,
      inject: () => 1,
      onCommitFiberUnmount() {},
      onPostCommitFiberRoot() {},
      onCommitFiberRoot(_: number, root: { current: Fiber }) {
        visit(root.current);
      },
    },
  });
}

const countDraws = (draws: Draws, isCounted: (id: string) => boolean) =>
  Object.entries(draws).reduce((sum, [id, count]) => sum + (isCounted(id) ? count : 0), 0);
const isGrowing = (id: string) => id.startsWith("progress:");

void withSlowPhone(async ({ person, context, openPage }) => {
  await context.addInitScript(watchDraws);
  const { page } = await openPage();
  await page.goto(await person.chat("Scout"));
  const composer = page.getByRole("textbox");
  await composer.fill("Tell me a long story");
  await page.getByRole("button", { name: "Send", exact: true }).click();
  await page.getByText(/^1\. /).waitFor();
  const look = () => page.evaluate(() => ({ ...(globalThis as Watched).draws }));
  const before = await look();
  await page.getByText(/^8\. /).waitFor();
  const after = await look();

  const grown = countDraws(after, isGrowing) - countDraws(before, isGrowing);
  if (grown === 0) throw new Error("The reply was not seen to grow");
  if (!before.composer) throw new Error("The composer was not seen");
  const isOther = (id: string) => !isGrowing(id);
  const others = countDraws(after, isOther) - countDraws(before, isOther);
  report("Other rows and composers drawn with each draw of a growing reply", others / grown, 0);
});
