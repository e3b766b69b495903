import { router } from "expo-router";

/** To the screen before, or to the inbox when a link opened this one first. */
export function goBack() {
  if (router.canGoBack()) router.back();
  else router.replace("/");
}
