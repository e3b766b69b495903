/** The app's one switch. It shows the value that it is given and only reports the wish to change it. */
import { lazy, Suspense } from "react";
import type { ColorValue } from "react-native";
import { areComposeViewsAvailable } from "./composeViews";
import { PlatformSwitch } from "./PlatformSwitch";

export interface SwitchProps {
  value: boolean;
  onValueChange: (value: boolean) => void;
  disabled?: boolean | undefined;
  accessibilityLabel?: string | undefined;
  accessibilityHint?: string | undefined;
  trackColor?: { true?: ColorValue; false?: ColorValue };
  thumbColor?: ColorValue;
  tintColor?: ColorValue;
}

const ComposeSwitch = lazy(() => import("./ComposeSwitch"));

export function NativeSwitch(props: SwitchProps) {
  if (!areComposeViewsAvailable(["HostView", "SwitchView"])) return <PlatformSwitch {...props} />;
  return (
    <Suspense fallback={<PlatformSwitch {...props} />}>
      <ComposeSwitch {...props} />
    </Suspense>
  );
}
