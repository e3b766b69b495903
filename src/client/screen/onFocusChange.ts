interface Screen {
  addListener(event: "focus" | "blur", listener: () => void): () => void;
}

/** Tells each time that another screen covers this one, or no longer does, without drawing anything. */
export function onFocusChange(screen: Screen, listener: () => void): () => void {
  const stops = [screen.addListener("focus", listener), screen.addListener("blur", listener)];
  return () => {
    for (const stop of stops) stop();
  };
}
