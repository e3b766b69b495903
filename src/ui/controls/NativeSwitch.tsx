/** The app's one switch. It shows the value that it is given and only reports the wish to change it. */
import { lazy, Suspense } from "react";
import { areComposeViewsAvailable } from "./composeViews";
import { PlatformSwitch } from "./PlatformSwitch";
import type { SwitchProps } from "./switchColors";

const ComposeSwitch = lazy(() => import("./ComposeSwitch"));

export function NativeSwitch(props: SwitchProps) {
  if (!areComposeViewsAvailable(["HostView", "SwitchView"])) return <PlatformSwitch {...props} />;
  return (
    <Suspense fallback={<PlatformSwitch {...props} />}>
      <ComposeSwitch {...props} />
    </Suspense>
  );
}
