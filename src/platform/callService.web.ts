import type { CallService } from "./callService";

/** A page goes on by itself for as long as it is open. */
export const callService: CallService | null = null;
