/** Runs the local server beside a test, in a process of its own, and steers it. */
import { spawn } from "node:child_process";
import { createInterface } from "node:readline";
import type { Readable } from "node:stream";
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

export async function startServer(): Promise<TestServer> {
  const env = { ...process.env, PORT: "0" };
  const child = spawn(process.execPath, ["--import", "tsx", "server/main.ts"], {
    env,
    stdio: ["ignore", "pipe", "inherit"],
  });
  const url = await addressOf(child.stdout);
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

/** The server prints it once it can be used. */
async function addressOf(output: Readable): Promise<string> {
  for await (const line of createInterface({ input: output })) {
    const address = /http:\S+/.exec(line);
    if (address) return address[0];
  }
  throw new Error("The server ended before it could be used");
}
