// Writes the legal notices: the licences of all that the Android app really contains.
import { spawnSync } from "node:child_process";
import { mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { nativeLibraries, nativePackages } from "./nativeParts.mjs";

const TARGET = "src/account/info/legalNotices.json";
const INTRO =
  "Tuvi stands on the work of many others. These are the packages that the app contains, and the terms under which their makers share them.";

/** Every package of which the bundle holds a file. */
function bundledPackages() {
  const folder = mkdtempSync(join(tmpdir(), "tuvi-notices-"));
  try {
    const command = `expo export --platform android --source-maps --no-bytecode --no-minify --output-dir ${folder}`;
    const { status } = spawnSync(command, { shell: true, stdio: "inherit" });
    if (status !== 0) process.exit(1);
    const maps = readdirSync(folder, { recursive: true }).filter((name) => name.endsWith(".map"));
    const sources = maps.flatMap(
      (name) => JSON.parse(readFileSync(join(folder, name), "utf8")).sources,
    );
    const found = sources.map((path) => /.*node_modules\/(?:@[^/]+\/)?[^/]+(?=\/)/.exec(path)?.[0]);
    const folders = found.flatMap((path) => path?.slice(path.indexOf("node_modules/")) ?? []);
    return folders;
  } finally {
    rmSync(folder, { recursive: true });
  }
}

function readPackage(folder) {
  const { name, version, license } = JSON.parse(readFileSync(join(folder, "package.json"), "utf8"));
  const file = readdirSync(folder).find((entry) => /^(licen[cs]e|copying)(\.|-|$)/i.test(entry));
  const text = file && readFileSync(join(folder, file), "utf8").replaceAll("\r\n", "\n").trim();
  return { triple: [name, version, license?.type ?? license ?? "unknown"], text };
}

const folders = new Set([...bundledPackages(), ...nativePackages]);
const packages = [...folders].sort().map(readPackage);
const byText = new Map();
const add = (text, label) => byText.set(text, [...(byText.get(text) ?? []), label]);
for (const { triple, text } of packages) if (text) add(text, `${triple[0]} ${triple[1]}`);
add(readFileSync("src/ui/brand/fonts/OFL.txt", "utf8").trim(), "Bricolage Grotesque");

const [apache] =
  /Apache License\s+Version 2\.0[\s\S]*END OF TERMS AND CONDITIONS/.exec(
    readFileSync("node_modules/typescript/LICENSE.txt", "utf8"),
  ) ?? [];
if (!apache) throw new Error("The text of the Apache License is not where it was");

const notices = {
  intro: INTRO,
  apache: apache.replaceAll("\r\n", "\n"),
  packages: [...packages.map(({ triple }) => triple), ...nativeLibraries],
  missing: [
    ...packages.filter(({ text }) => !text).map(({ triple }) => triple),
    ...nativeLibraries,
  ],
  texts: [...byText].map(([text, labels]) => ({ packages: labels, text })),
};
writeFileSync(TARGET, `${JSON.stringify(notices, null, 2)}\n`);
spawnSync(`biome format --write ${TARGET}`, { shell: true, stdio: "inherit" });
console.log(`${packages.length} packages and ${nativeLibraries.length} libraries in ${TARGET}`);
