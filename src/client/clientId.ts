import { random } from "@/platform/random";

/** Names something that the server hears of from here. */
export const newClientId = (): string => random.uuid();
