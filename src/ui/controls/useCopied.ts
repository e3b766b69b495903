import { useEffect, useState } from "react";

/** Copies when it is pressed, and tells for a moment that it has done so. */
export function useCopied(copy: () => Promise<void>, shownMs = 2_000) {
  const [copies, setCopies] = useState(0);
  useEffect(() => {
    if (copies === 0) return;
    const timer = setTimeout(() => setCopies(0), shownMs);
    return () => clearTimeout(timer);
  }, [copies, shownMs]);
  const press = async () => {
    try {
      await copy();
      setCopies((before) => before + 1);
    } catch {}
  };
  return { isCopied: copies > 0, copy: () => void press() };
}
