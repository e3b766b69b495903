/** When an image that is dragged up or down lets go, and how much of the page shows behind it. */
export function shouldDismissImage(translation: number, velocity: number): boolean {
  "worklet";
  return Math.abs(translation) >= 120 || Math.abs(velocity) >= 1_000;
}

export function imageDismissBackdropOpacity(translation: number): number {
  "worklet";
  return Math.max(0, 1 - Math.abs(translation) / 300);
}
