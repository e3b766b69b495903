/** Saves what is being written, a moment after the last keystroke and before the app goes away. */
import { useEffect, useRef } from "react";
import { appState } from "@/platform/appState";
import type { ComposerMentionBinding } from "@/shared/composer/mentionBindings";
import { type ComposerDraftScope, writeComposerDraft } from "./composerDrafts";

const SAVE_AFTER_MS = 500;

const unsaved = new Set<() => void>();

/** Before the app's code begins anew, which no composer would hear of. */
export function saveComposerDrafts() {
  for (const save of unsaved) save();
}

export function useComposerDraft(
  scope: ComposerDraftScope | undefined,
  text: string,
  bindings: readonly ComposerMentionBinding[],
) {
  /** A write that failed stays here for the next attempt. */
  const pending = useRef<(() => boolean) | undefined>(undefined);
  const flush = useRef(() => {
    if (pending.current?.()) pending.current = undefined;
  }).current;

  const { apiBase, userId, threadKey } = scope ?? {};
  useEffect(() => {
    if (!apiBase || !userId || !threadKey) return;
    const own = { apiBase, userId, threadKey };
    pending.current = () => writeComposerDraft(own, text, bindings);
    if (!text) return flush();
    const timer = setTimeout(flush, SAVE_AFTER_MS);
    return () => clearTimeout(timer);
  }, [apiBase, userId, threadKey, text, bindings, flush]);

  useEffect(() => {
    const stop = appState.subscribe((state) => {
      if (state !== "active") flush();
    });
    unsaved.add(flush);
    return () => {
      unsaved.delete(flush);
      stop();
      flush();
    };
  }, [flush]);
}
