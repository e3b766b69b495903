/** How long a command may run on a bot's computer. */
import type { Environment } from "./environment";

export const DEFAULT_SANDBOX_COMMAND_TIMEOUT_MS = 300_000;
export const MAX_SANDBOX_COMMAND_TIMEOUT_MS = 3_600_000;

export function sandboxCommandTimeoutMs(environment: Environment = process.env): number {
  return checked(Number(environment.SANDBOX_COMMAND_TIMEOUT_MS));
}

/** A fallback that is given takes the place of the server's setting. */
export function boundedSandboxCommandTimeoutMs(requested?: number, fallback?: number): number {
  if (isTimeout(requested)) return requested;
  return fallback === undefined ? sandboxCommandTimeoutMs() : checked(fallback);
}

const checked = (value: number) => (isTimeout(value) ? value : DEFAULT_SANDBOX_COMMAND_TIMEOUT_MS);

const isTimeout = (value: number | undefined): value is number =>
  Number.isInteger(value) && Number(value) > 0 && Number(value) <= MAX_SANDBOX_COMMAND_TIMEOUT_MS;
