import { type Href, router, useFocusEffect } from "expo-router";
import { useCallback } from "react";

/**
 * To a screen that may lie below this one, as the inbox does below whatever a link has opened. Behind
 * another screen it waits until that has gone.
 */
export function ReturnTo({ href }: { href: Href }) {
  useFocusEffect(useCallback(() => router.dismissTo(href), [href]));
  return null;
}
