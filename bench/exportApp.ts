/** Makes one of the small apps in `apps/`, with the tools that make the real one. */
import { execFileSync } from "node:child_process";
import { join } from "node:path";

/** Gives the folder to serve. */
export function exportApp(name: "empty" | "reply"): string {
  const cwd = join(import.meta.dirname, "apps", name);
  const expo = join(import.meta.dirname, "../node_modules/expo/bin/cli");
  // Where an app has its screens is built in. Without `--clear` it would be those of the last app.
  const args = [expo, "export", "--platform", "web", "--clear"];
  execFileSync(process.execPath, args, { cwd, stdio: "ignore" });
  return join(cwd, "dist");
}
