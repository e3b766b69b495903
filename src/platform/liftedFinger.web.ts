/**
 * When a finger is lifted, a browser clicks on whatever is there by then: after a long press that is
 * an entry of the menu that has just opened. Here a finger presses only what it has touched.
 */
function dropForeignClick(event: TouchEvent) {
  const [touch] = event.changedTouches;
  const now = touch && document.elementFromPoint(touch.clientX, touch.clientY);
  const isSame =
    now?.contains(event.target as Node) || (event.target as Node).contains(now ?? null);
  if (!isSame && event.cancelable) event.preventDefault();
}

if (typeof document !== "undefined") {
  document.addEventListener("touchend", dropForeignClick, { capture: true, passive: false });
}

export {};
