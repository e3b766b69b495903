import { useState } from "react";
import { links } from "@/platform/links";

/** Calls a number. Many tablets can't, and then somebody has to be told. */
export function useHelpLine() {
  const [uncallable, setUncallable] = useState<string>();
  const call = (number: string) =>
    void links.open(`tel:${number}`).catch(() => setUncallable(number));
  return { call, uncallable };
}
