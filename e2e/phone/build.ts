/** What a build of the app holds: its code, which runs beside that of the device, and its manifest. */
import { execFileSync } from "node:child_process";
import { readdirSync, readFileSync } from "node:fs";
import { join } from "node:path";
import vm from "node:vm";

const BUNDLES = "e2e/phone/dist/_expo/static/js/android";

export function appCode(): string {
  const name = readdirSync(BUNDLES).find((each) => each.endsWith(".js")) ?? "";
  return readFileSync(join(BUNDLES, name), "utf8");
}

export const scriptOf = (code: string) => new vm.Script(code, { filename: "app.js" });

const told = (tool: string, ...words: string[]) =>
  execFileSync(`node_modules/.bin/${tool}`, words, { encoding: "utf8", stdio: "pipe" });

/** The device with all that it imports, as one script. */
export const deviceScript = () =>
  told("esbuild", "e2e/phone/device/device.ts", "--bundle", "--format=cjs");

/** Changes of the phone for which Android leaves the app's screens alone. */
export function handledChanges(): string {
  const manifest = told("expo", "config", "--type", "introspect", "--json");
  return /"android:configChanges":"([^"]*)"/.exec(manifest)?.[1] ?? "";
}
