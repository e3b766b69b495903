import { useCallback, useEffect, useRef } from "react";

/** Tells after a wait whether the form or the page that has waited is still there. */
export function useIsOpen(): () => boolean {
  const isOpen = useRef(true);
  useEffect(() => {
    isOpen.current = true;
    return () => {
      isOpen.current = false;
    };
  }, []);
  return useCallback(() => isOpen.current, []);
}
