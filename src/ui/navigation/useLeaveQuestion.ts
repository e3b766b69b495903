import { useNavigation } from "expo-router";
import { useEffect, useRef } from "react";
import { t } from "@/i18n/translate";
import { confirm } from "../sheets/confirm";
import { goBack } from "./goBack";
import { useUnsaved } from "./unsavedScreens";

const WAYS_BACK = ["GO_BACK", "POP"];

/** Before something that was written is lost. */
export function askToDiscard(discard: () => void) {
  const question = {
    title: t("Discard changes?"),
    message: t("What you have changed or written here will be lost."),
    action: t("Discard"),
  };
  confirm(question, discard);
}

/**
 * While something on a screen is neither saved nor sent, going back asks first. A session that ends
 * asks nothing. Gives the way back for when all is stored, though the screen may not know it yet.
 */
export function useLeaveQuestion(hasUnsaved: boolean): () => void {
  const navigation = useNavigation();
  const asks = useRef(hasUnsaved);
  asks.current = hasUnsaved;
  useUnsaved(hasUnsaved);
  useEffect(
    () =>
      navigation.addListener("beforeRemove", (event) => {
        const { action } = event.data;
        if (!asks.current || !WAYS_BACK.includes(action.type)) return;
        event.preventDefault();
        askToDiscard(() => navigation.dispatch(action));
      }),
    [navigation],
  );
  return () => {
    asks.current = false;
    goBack();
  };
}
