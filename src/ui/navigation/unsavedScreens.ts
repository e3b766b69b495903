import { useEffect } from "react";

/** Screens that hold something which is neither saved nor sent. */
export const unsavedScreens = new Set<object>();

export function useUnsaved(hasUnsaved: boolean) {
  useEffect(() => {
    if (!hasUnsaved) return;
    const own = {};
    unsavedScreens.add(own);
    return () => void unsavedScreens.delete(own);
  }, [hasUnsaved]);
}
