/** The child's own screens. Few devices have a child, so they are loaded with the first one. */
import { lazy, Suspense } from "react";

const KidsChild = lazy(async () => {
  const { KidsChild: screen } = await import("./KidsChild");
  return { default: screen };
});

export const ChildRoute = () => (
  <Suspense>
    <KidsChild />
  </Suspense>
);
