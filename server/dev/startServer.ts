/** Runs the local server beside a test, in a process of its own, and steers it. */
import { spawn } from "node:child_process";
import { setTimeout as wait } from "node:timers/promises";
import type { z } from "zod";
import type { FaultSchema } from "./faults";

export interface TestServer {
  url: string;
  /** The next requests that fail, and how. Replaces what was set before. */
  setFaults(faults: z.input<typeof FaultSchema>[]): Promise<void>;
  /** The last code that was mailed to an address. */
  codeFor(email: string): Promise<string>;
  stop(): void;
}

export async function startServer(port: number): Promise<TestServer> {
  const url = `http://127.0.0.1:${port}`;
  const env = { ...process.env, PORT: String(port) };
  const child = spawn(process.execPath, ["--import", "tsx", "server/main.ts"], { env });
  while (child.exitCode === null && !(await isUp(url))) await wait(50);
  if (child.exitCode !== null) throw new Error(`The server ended: ${child.stderr.read()}`);
  return {
    url,
    setFaults: async (faults) => {
      await fetch(`${url}/dev/faults`, { method: "POST", body: JSON.stringify(faults) });
    },
    codeFor: async (email) =>
      (await fetch(`${url}/dev/code?to=${encodeURIComponent(email)}`)).text(),
    stop: () => void child.kill(),
  };
}

const isUp = (url: string) =>
  fetch(`${url}/dev/code`).then(
    ({ ok }) => ok,
    () => false,
  );
