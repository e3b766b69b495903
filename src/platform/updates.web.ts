import type { Updates } from "./updates";

/** A page always runs the code that its server has; reloading it is the whole update. */
export const updates: Updates = {
  enabled: false,
  embedded: true,
  id: null,
  channel: null,
  createdAt: null,
  logEntries: async () => [],
  check: async () => false,
  fetch: async () => {},
  reload: async () => {
    if (typeof document !== "undefined") location.reload();
  },
};
