/** The one way to report an error that reaches no screen. Reports wait until somebody takes them. */
import { isConnectionFailure } from "@/shared/failures/failureKinds";
import { isChildSessionActive } from "../session/childSession";

type Tags = Record<string, string>;
export type Capture = (error: unknown, operation: string, tags?: Tags) => void;

const LONGEST_QUEUE = 20;

export function createClientErrorReporter() {
  let sink: Capture | undefined;
  let queue: Parameters<Capture>[] = [];
  let queuing = true;

  const handOver = (report: Parameters<Capture>) => {
    try {
      sink?.(...report);
    } catch {}
  };
  return {
    capture(...report: Parameters<Capture>) {
      if (sink) handOver(report);
      else if (queuing && queue.length < LONGEST_QUEUE) queue.push(report);
    },
    /** Without a sink, reports are dropped from now on. */
    install(next: Capture | undefined) {
      sink = next;
      queuing = next !== undefined;
      const waiting = queue;
      queue = [];
      for (const report of waiting) handOver(report);
    },
    reset() {
      sink = undefined;
      queue = [];
      queuing = true;
    },
  };
}

export const errorReporter = createClientErrorReporter();

/** The operation of errors that broke a screen while it was drawn. */
export const RENDER_ERROR = "mobile.render";

export function reportMobileError(error: unknown, operation: string, tags?: Tags) {
  // A phone without a network is no fault of the app.
  if (operation === "rpc.transport" && isConnectionFailure(error)) return;
  if (!isChildSessionActive()) errorReporter.capture(error, operation, tags);
}
