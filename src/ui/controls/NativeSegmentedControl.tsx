/** One choice out of a few, all in view. It shows the value that it is given. */
import { lazy, Suspense } from "react";
import { areComposeViewsAvailable } from "./composeViews";
import { type SegmentedControlProps, SegmentedPills } from "./SegmentedPills";
import { useLargerText } from "./textScaling";

const NATIVE_VIEWS = [
  "HostView",
  "SingleChoiceSegmentedButtonRowView",
  "SegmentedButtonView",
  "SlotView",
  "TextView",
];

const ComposeSegmentedControl = lazy(() => import("./ComposeSegmentedControl"));

export function NativeSegmentedControl<Value extends string>(props: SegmentedControlProps<Value>) {
  const pills = <SegmentedPills {...props} />;
  // Android's own row cuts off large text, which it draws as large as the device asks for.
  const isLarge = useLargerText();
  if (isLarge || props.options.length >= 4 || !areComposeViewsAvailable(NATIVE_VIEWS)) return pills;
  const onChange = (value: string) => props.onChange(value as Value);
  return (
    <Suspense fallback={pills}>
      <ComposeSegmentedControl {...props} onChange={onChange} />
    </Suspense>
  );
}
