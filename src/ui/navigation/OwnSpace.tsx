import { useIsFocused } from "expo-router";
import { Activity, type ReactNode, useEffect, useState, useSyncExternalStore } from "react";
import { selectedSpaceId, subscribeSelectedSpace } from "@/client/server/selectedSpace";
import { selectSpace } from "@/client/server/spaceSelection";

/**
 * Keeps a screen in the space in which it was opened. A notification may lead from it to a chat of
 * another one. The screen then rests, with all that it holds, until its own space is selected again.
 */
export function OwnSpace({ children }: { children: ReactNode }) {
  const [own] = useState(selectedSpaceId);
  const selected = useSyncExternalStore(subscribeSelectedSpace, selectedSpaceId);
  const isFocused = useIsFocused();
  const [rests, setRests] = useState(false);
  if (!isFocused && !rests && own !== null && own !== selected) setRests(true);
  useEffect(() => {
    if (!isFocused || !rests || own === null) return;
    // Where that fails, the screen tells what it can't show.
    const goOn = () => setRests(false);
    selectSpace(own).then(goOn, goOn);
  }, [isFocused, rests, own]);
  return <Activity mode={rests ? "hidden" : "visible"}>{children}</Activity>;
}
