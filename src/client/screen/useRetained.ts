import { useRef } from "react";
import { retainEqual } from "@/shared/state/retainEqual";

/** The value, with every part of it that says the same as before being the same object as before. */
export function useRetained<T>(value: T): T {
  const held = useRef(value);
  held.current = retainEqual(held.current, value);
  return held.current;
}
