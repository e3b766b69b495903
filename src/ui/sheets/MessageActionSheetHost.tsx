/** Stands above all screens and draws the sheet of choices when there is one. */
import { lazy, Suspense } from "react";
import { isMessageActionSheetAvailable } from "./actionSheet";

const ComposeActionSheet = lazy(() => import("./ComposeActionSheet"));

export function MessageActionSheetHost() {
  if (!isMessageActionSheetAvailable()) return null;
  return (
    <Suspense fallback={null}>
      <ComposeActionSheet />
    </Suspense>
  );
}
