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

/** In letters, on a small phone. */
const ROW = 40;
/** Beside its words each choice has edges, and the chosen one a check mark. */
const BESIDE_WORDS = 6;

/** Android's own row keeps to one line, and cuts off what has no room there. */
export function fitsAndroidsRow(labels: readonly string[]): boolean {
  if (labels.length >= 4) return false;
  const room = ROW / labels.length - BESIDE_WORDS;
  // Letters of Chinese, Japanese and Korean are twice as wide.
  return labels.every((label) => label.replace(/[\u2e80-\uffff]/g, "mm").length <= room);
}

export function NativeSegmentedControl<Value extends string>(props: SegmentedControlProps<Value>) {
  const pills = <SegmentedPills {...props} />;
  const isLarge = useLargerText();
  const isRow = !isLarge && fitsAndroidsRow(props.options.map(({ label }) => label));
  if (!isRow || !areComposeViewsAvailable(NATIVE_VIEWS)) return pills;
  const onChange = (value: string) => props.onChange(value as Value);
  return (
    <Suspense fallback={pills}>
      <ComposeSegmentedControl {...props} onChange={onChange} />
    </Suspense>
  );
}
