/**
 * Messages in which somebody is writing an answer, or listening to a sound. The list keeps their rows,
 * however far away they get: the answer would be gone with its row, and the sound would end.
 */
import { useEffect } from "react";
import { createStore } from "@/shared/state/store";

const NONE: ReadonlySet<string> = new Set();

export const rowsInUse = createStore(NONE);

export function useRowInUse(messageId: string, isInUse: boolean) {
  useEffect(() => {
    if (!isInUse) return;
    rowsInUse.set(new Set([...rowsInUse.get(), messageId]));
    return () => rowsInUse.set(new Set([...rowsInUse.get()].filter((id) => id !== messageId)));
  }, [messageId, isInUse]);
}
