/** Runs the local server beside a test, in a process of its own, and steers it. */
import { fork } from "node:child_process";
import { on, once } from "node:events";
import type { z } from "zod";
import type { FaultSchema } from "./faults";

export interface TestServer {
  url: string;
  /** The same under https, with a certificate that it makes itself. */
  secureUrl: string;
  /** The next requests that fail, and how. Replaces what was set before. */
  setFaults(faults: z.input<typeof FaultSchema>[]): Promise<void>;
  /** The last code that was mailed to an address. */
  codeFor(email: string): Promise<string>;
  stop(): void;
}

/** `env` may name another `WEB_APP` to serve, or the `BOT_PACE_MS` at which the bots speak. */
export async function startServer(env: Partial<NodeJS.ProcessEnv> = {}): Promise<TestServer> {
  const child = fork("server/dev/bundled.mjs", {
    env: { ...process.env, ...env, PORT: "0" },
    execArgv: [],
    // A test that is killed must not leave a process that holds on to its output.
    stdio: ["ignore", "ignore", "ignore", "ipc"],
  });
  const ended = once(child, "exit").then(() => {
    throw new Error("The local server ended. `node --import tsx server/main.ts` says why.");
  });
  const told = on(child, "message");
  const nextAddress = async () => (await Promise.race([told.next(), ended])).value[0] as string;
  const url = await nextAddress();
  const secureUrl = await nextAddress();
  return {
    url,
    secureUrl,
    setFaults: async (faults) => {
      await fetch(`${url}/dev/faults`, { method: "POST", body: JSON.stringify(faults) });
    },
    codeFor: async (email) =>
      (await fetch(`${url}/dev/code?to=${encodeURIComponent(email)}`)).text(),
    stop() {
      ended.catch(() => {});
      if (child.connected) child.disconnect();
    },
  };
}
