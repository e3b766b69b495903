/**
 * Runs the server out of one file that it makes of its own code. Tests start it again and again, and
 * reading each module by itself takes three times as long.
 */
import { rmSync } from "node:fs";
import { createRequire } from "node:module";
import { resolve } from "node:path";
import { build } from "esbuild";

const outfile = resolve(`test-results/server/${process.pid}.mjs`);
await build({
  entryPoints: ["server/main.ts"],
  outfile,
  bundle: true,
  packages: "external",
  platform: "node",
  format: "esm",
});
// Some packages are loaded when they are first needed.
globalThis.require = createRequire(import.meta.url);
try {
  await import(outfile);
} finally {
  rmSync(outfile);
}
