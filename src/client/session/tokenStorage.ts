/**
 * All writes of the session's records in the secure storage, one after another, so that clearing a
 * token never loses against an earlier write of it. Reads don't wait.
 */
import { createTaskQueue } from "@/shared/state/taskQueue";

export const enqueueSessionWrite = createTaskQueue();
