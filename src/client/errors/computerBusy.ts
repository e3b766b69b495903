/** A bot's computer does one thing at a time. Starting it waits until it is free. */
import { abortableDelay } from "@/shared/request/abort";

export function isComputerBusyError(failure: unknown): boolean {
  const { code, message } = (failure ?? {}) as { code?: unknown; message?: unknown };
  return code === "CONFLICT" && message === "Computer is busy";
}

export async function bootWaitingForBusy<T>(
  boot: () => Promise<T>,
  {
    attempts = 8,
    delayMs = 2_000,
    sleep = abortableDelay,
    isCancelled = () => false,
  }: {
    attempts?: number;
    delayMs?: number;
    sleep?: (ms: number) => Promise<void>;
    isCancelled?: () => boolean;
  } = {},
): Promise<T> {
  for (let attempt = 1; ; attempt += 1) {
    try {
      return await boot();
    } catch (failure) {
      if (!isComputerBusyError(failure) || attempt >= attempts || isCancelled()) throw failure;
      await sleep(delayMs);
    }
  }
}
