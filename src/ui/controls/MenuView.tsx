/** The app's one menu: whatever stands inside opens it. Android draws it where it can. */
import { lazy, Suspense } from "react";
import { areComposeViewsAvailable } from "./composeViews";
import type { MenuViewProps } from "./menuActions";
import { PlainMenuView } from "./PlainMenuView";

const NATIVE_VIEWS = [
  "HostView",
  "RNHostView",
  "DropdownMenuView",
  "DropdownMenuItemView",
  "SlotView",
  "TextView",
];

const ComposeMenuView = lazy(() => import("./ComposeMenuView"));

export function MenuView(props: MenuViewProps) {
  const plain = <PlainMenuView {...props} />;
  if (!areComposeViewsAvailable(NATIVE_VIEWS)) return plain;
  return (
    <Suspense fallback={plain}>
      <ComposeMenuView {...props} />
    </Suspense>
  );
}
