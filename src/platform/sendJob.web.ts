import type { SendJob } from "./sendJob";

/** A page that nobody looks at goes on by itself. */
export const sendJob: SendJob = { register() {}, want: async () => {} };
