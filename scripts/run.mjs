// Every `npm run` command. In a fresh clone this file runs before any package is installed, and also an
// old Node has to understand it, to be told that it is too old.
import { spawnSync } from "node:child_process";
import { once } from "node:events";
import { mkdirSync, statSync, unlinkSync } from "node:fs";
import { connect, createServer } from "node:net";

/** Somebody answers there while a command writes into `dist/` and `test-results/`. */
const DOOR = "test-results/running";

async function openDoor() {
  const door = createServer().listen(DOOR);
  await once(door, "listening");
  return door.unref();
}

/** Two at once would write over each other. */
async function workAlone() {
  mkdirSync("test-results", { recursive: true });
  return openDoor().catch(async () => {
    const isAnswered = await once(connect(DOOR), "connect").catch(() => false);
    if (isAnswered) {
      console.error(
        "Another command runs in this clone. Wait for its end, or take a second clone.",
      );
      process.exit(1);
    }
    // Whoever opened it was killed.
    unlinkSync(DOOR);
    return openDoor();
  });
}

function installPackages() {
  const done = statSync("node_modules/.package-lock.json", { throwIfNoEntry: false });
  const isOlder = (name) => done && statSync(name).mtimeMs <= done.mtimeMs;
  if (["package-lock.json", "patches"].every(isOlder)) return;
  if (spawnSync("npm", ["ci"], { stdio: "inherit" }).status !== 0) process.exit(1);
}

// An older one would only fail once all is installed, and not say why.
const [major, minor] = process.versions.node.split(".").map(Number);
if (major < 20 || (major === 20 && minor < 19)) {
  console.error(`Node ${process.versions.node} is too old: this needs 20.19 or newer.`);
  process.exit(1);
}

async function runNamed([name, ...words]) {
  if (name === "start") {
    installPackages();
    return import("./start.mjs");
  }
  const door = await workAlone();
  installPackages();
  const { runCommand } = await import("./commands.mjs");
  await runCommand(name, words);
  door.close();
}
runNamed(process.argv.slice(2));
