import type { hearingTouches as hearing } from "./touches";

/** Of a mouse on a disabled button, browsers tell in no other way. */
export const hearingTouches: typeof hearing = (tell) => ({
  onPointerDown: ({ nativeEvent }) => tell(nativeEvent),
});
