import { type Href, router } from "expo-router";
import { useEffect } from "react";

/** To a screen that may lie below this one, as the inbox does below whatever a link has opened. */
export function ReturnTo({ href }: { href: Href }) {
  useEffect(() => router.dismissTo(href), [href]);
  return null;
}
