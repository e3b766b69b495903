// Tells the stories of modules/ on the JVM: compiles the modules' code beside what stands in for
// Android in stories/, and runs it. `node scripts/stories.mjs call restart` tells those whose names
// hold one of these words.
import { fork, spawnSync } from "node:child_process";
import { once } from "node:events";
import { mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { delimiter, join } from "node:path";

const REPORT = "test-results/stories.json";
const TOLD = [
  "tuvi-notifications/android/src",
  "tuvi-speech/android/src",
  "tuvi-file-drop/android/src",
  "tuvi-secrets/android/src",
  // The rest of their modules needs libraries that only Android's build brings.
  "tuvi-network-cache/android/src/main/java/app/tuvi/networkcache/LineWatch.kt",
  "tuvi-keyboard/android/src/main/java/app/tuvi/keyboard/PrivateWords.kt",
  "tuvi-reading/android/src/main/java/app/tuvi/reading/AsSeen.kt",
];
const TEXTS = "modules/tuvi-notifications/android/src/main/res/values/strings.xml";

const kotlin = (name) => `node_modules/kotlin-compiler/lib/${name}.jar`;
const libraries = [
  kotlin("kotlin-stdlib"),
  kotlin("kotlinx-coroutines-core-jvm"),
  // Of this, only what reads JSON.
  kotlin("kotlin-main-kts"),
];

function java(...args) {
  const { status } = spawnSync("java", args, { stdio: "inherit" });
  if (status !== 0) throw new Error(`java ended with ${status}`);
}

/** The numbers of the texts, which Android's build makes. */
function writeTextNumbers(file) {
  const names = [...readFileSync(TEXTS, "utf8").matchAll(/name="(\w+)"/g)];
  const rows = names.map(([, name], index) => `const val ${name} = ${index}`);
  const objects = `object R { object string {\n${rows.join("\n")}\n} }`;
  writeFileSync(file, `package app.tuvi.notifications\n\n${objects}\n`);
}

/** One of the stories is about the project's own server, which starts while all is compiled. */
const server = fork("server/dev/bundled.mjs", {
  execArgv: ["--no-warnings"],
  env: { ...process.env, PORT: "0", BOT_PACE_MS: "5" },
  stdio: ["ignore", "ignore", "inherit", "ipc"],
});
const answer = once(server, "message");
const folder = mkdtempSync(join(tmpdir(), "tuvi-stories-"));
try {
  const texts = join(folder, "R.kt");
  const classes = join(folder, "classes");
  writeTextNumbers(texts);
  java(
    "-cp",
    kotlin("kotlin-compiler"),
    "org.jetbrains.kotlin.cli.jvm.K2JVMCompiler",
    "-nowarn",
    "-no-stdlib",
    "-no-reflect",
    ...["-cp", libraries.join(delimiter), "-d", classes],
    ...["stories", texts, ...TOLD.map((path) => `modules/${path}`)],
  );
  const [url] = await answer;
  mkdirSync("test-results", { recursive: true });
  java(
    "-XX:TieredStopAtLevel=1",
    "-Dsun.net.httpserver.nodelay=true",
    "--add-opens=java.base/java.net=ALL-UNNAMED",
    `-Djava.io.tmpdir=${folder}`,
    `-Dreport=${REPORT}`,
    `-Dserver=${url}`,
    ...["-cp", [classes, ...libraries].join(delimiter), "stories.MainKt"],
    ...process.argv.slice(2),
  );
} catch (error) {
  console.error(error.message);
  process.exitCode = 1;
} finally {
  server.disconnect();
  rmSync(folder, { recursive: true, force: true });
}
