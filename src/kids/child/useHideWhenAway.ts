import { useEffect, useRef } from "react";
import { appState } from "@/platform/appState";
import { isCallForHelp } from "@/shared/kids/callForHelp";
import { type Conversation, shownItems } from "./conversation";

/** Long enough for a look at another app, or for a first call that nobody answers. */
const AWAY_MS = 60_000;

const tells = (conversation: Conversation) =>
  shownItems(conversation.state.get()).some(
    ({ from, text, crisis }) => crisis || (from === "child" && isCallForHelp(text)),
  );

/** Whoever takes the device up later may be whom the child has spoken of. */
export function useHideWhenAway(conversation: Conversation, hide: () => void) {
  const latest = useRef(hide);
  latest.current = hide;
  useEffect(() => {
    let leftAt: number | undefined;
    return appState.subscribe((state) => {
      if (state !== "active") leftAt ??= Date.now();
      else {
        const wasLong = leftAt !== undefined && Date.now() - leftAt >= AWAY_MS;
        leftAt = undefined;
        if (wasLong && tells(conversation)) latest.current();
      }
    });
  }, [conversation]);
}
