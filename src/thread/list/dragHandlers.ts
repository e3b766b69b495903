import type { PinnedListHandlers } from "../types";

/** The device's lists tell of drags themselves. See the browser's twin. */
export const useDragHandlers = <H extends PinnedListHandlers>(handlers: H): H => handlers;
