/** "Edit name", as Android draws such a dialog, or from ordinary views where it can't. */
import { lazy, Suspense } from "react";
import { areComposeViewsAvailable } from "./composeViews";
import { FallbackNameDialog, type NameDialogProps } from "./FallbackNameDialog";

const NATIVE_VIEWS = [
  "HostView",
  "AlertDialogView",
  "SlotView",
  "TextFieldView",
  "TextButton",
  "TextView",
];

export const isNameDialogAvailable = () => areComposeViewsAvailable(NATIVE_VIEWS);

const ComposeNameDialog = lazy(() => import("./ComposeNameDialog"));

export function NameDialog(props: NameDialogProps) {
  if (!isNameDialogAvailable()) return <FallbackNameDialog {...props} />;
  return (
    <Suspense fallback={null}>
      <ComposeNameDialog {...props} />
    </Suspense>
  );
}
