/**
 * The one browser behind all computers of bots. It starts with the first of them, and ends with this
 * server.
 */
import { existsSync } from "node:fs";
import { ORPCError } from "@orpc/server";
import type { Browser } from "@playwright/test";

let started: Promise<Browser> | undefined;

export function browser(): Promise<Browser> {
  started ??= start().catch((error) => {
    started = undefined;
    throw error;
  });
  return started;
}

async function start(): Promise<Browser> {
  const executablePath = process.env.CHROMIUM ?? "/usr/bin/chromium";
  if (!existsSync(executablePath)) {
    const message = `This server needs Chromium for its computers, and there is none at ${executablePath}.`;
    throw new ORPCError("PRECONDITION_FAILED", { message });
  }
  const { chromium } = await import("@playwright/test");
  const own = { handleSIGINT: false, handleSIGTERM: false, handleSIGHUP: false };
  const launched = await chromium.launch({ executablePath, ...own });
  // The browser is ended when this process exits, which a signal alone would not let it see.
  for (const signal of ["SIGINT", "SIGTERM", "SIGHUP"]) process.once(signal, () => process.exit());
  launched.once("disconnected", () => {
    started = undefined;
  });
  return launched;
}
