/**
 * What a screen shows of the server. It is read whenever the screen comes to the front. Only the
 * newest answer counts, and none that was asked for before a change made here.
 */
import { useFocusEffect } from "expo-router";
import { useCallback, useRef, useState } from "react";
import { retainEqual } from "@/shared/state/retainEqual";
import { createTaskQueue } from "@/shared/state/taskQueue";
import { afterActionsUnderWay } from "./actionsUnderWay";
import { errorText } from "./errors/errorText";

interface Shown<T> {
  subject: string;
  data?: T;
  error?: string;
}

/** Whether an answer has come, be it a failure. */
export const isAnswered = ({ data, error }: { data?: unknown; error?: string | undefined }) =>
  data !== undefined || error !== undefined;

/**
 * `subject` names what is read where that can change on one screen, such as the child whose rules
 * are shown. Nothing of one subject shows under another. `saved` is what an earlier visit has kept.
 */
export function useLoaded<T>(read: () => Promise<T>, fallback?: string, subject = "", saved?: T) {
  const [shown, setShown] = useState<Shown<T>>({ subject, data: saved });
  const latest = useRef({ read, fallback, subject });
  latest.current = { read, fallback, subject };
  /** What the server is known to hold. */
  const stored = useRef<{ subject: string; data: T } | undefined>(
    saved === undefined ? undefined : { subject, data: saved },
  );
  const turn = useRef(0);
  const [enqueue] = useState(createTaskQueue);

  const reload = useCallback(async () => {
    turn.current += 1;
    const own = turn.current;
    // Another try shows that it is one.
    setShown((held) => (held.error && held.data === undefined ? { subject } : held));
    try {
      // Whatever is being stored comes first, or the answer could still be without it.
      await enqueue(async () => {});
      if (own !== turn.current) return;
      const read = await latest.current.read();
      if (own !== turn.current) return;
      const before = stored.current?.subject === subject ? stored.current.data : undefined;
      const data = retainEqual(before, read);
      stored.current = { subject, data };
      setShown({ subject, data });
    } catch (failure) {
      if (own !== turn.current) return;
      const error = errorText(failure, latest.current.fallback);
      setShown((held) => (held.subject === subject ? { ...held, error } : { subject, error }));
    }
  }, [enqueue, subject]);
  useFocusEffect(
    useCallback(() => {
      void reload();
      const stop = afterActionsUnderWay(reload);
      return () => {
        stop();
        turn.current += 1;
      };
    }, [reload]),
  );

  /** Shows what the server has just confirmed. A function makes it from what is known by then. */
  const show = useCallback(
    (next: T | ((held: T) => T)) => {
      if (latest.current.subject !== subject) return;
      const held = stored.current;
      if (typeof next === "function" && held?.subject !== subject) return;
      const data = typeof next === "function" ? (next as (held?: T) => T)(held?.data) : next;
      turn.current += 1;
      stored.current = { subject, data };
      setShown({ subject, data });
    },
    [subject],
  );
  /** Shows what an earlier visit has kept, until the server's first answer comes. */
  const showSaved = useCallback(
    (data: T) => {
      if (latest.current.subject !== subject || stored.current?.subject === subject) return;
      stored.current = { subject, data };
      setShown((held) => ({ ...held, subject, data }));
    },
    [subject],
  );
  /** Shows a value at once and stores it. When that fails, the stored one comes back. */
  const save = useCallback(
    async (data: T, send: () => Promise<unknown>) => {
      turn.current += 1;
      const own = turn.current;
      setShown({ subject, data });
      try {
        await enqueue(send);
        stored.current = { subject, data };
      } catch (failure) {
        // A later change is on screen by now, and its own save decides about it.
        if (own === turn.current) {
          const held = stored.current;
          setShown(held?.subject === subject ? { ...held } : { subject });
          void reload();
        }
        throw failure;
      }
    },
    [enqueue, reload, subject],
  );
  /** Sends a change, and reads what the server has made of it. `next` shows at once. */
  const change = useCallback(
    async (send: () => Promise<unknown>, next?: T) => {
      await (next === undefined ? send() : save(next, send));
      await reload();
    },
    [save, reload],
  );
  const { data, error } = shown.subject === subject ? shown : { data: undefined, error: undefined };
  return { data, error, reload, show, showSaved, save, change };
}
