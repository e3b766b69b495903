/** Where links lead that name no screen: back to where the user was. */
import { router } from "expo-router";
import { useEffect } from "react";

export function NotFound() {
  useEffect(() => {
    if (router.canGoBack()) router.back();
    else router.dismissTo("/");
  }, []);
  return null;
}
