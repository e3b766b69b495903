import { existsSync, readdirSync, readFileSync } from "node:fs";
import { expo } from "../package.json";

test("no library that is patched for Android is linked as it was built without the patch", () => {
  const patches = readdirSync("patches").map((name) => readFileSync(`patches/${name}`, "utf8"));
  const patched = patches.flatMap((patch) =>
    Array.from(patch.matchAll(/^diff .* b\/node_modules\/(\S+)\/android\//gm), ([, name]) => name),
  );
  const readyMade = patched.filter((name) => existsSync(`node_modules/${name}/local-maven-repo`));
  expect(expo.autolinking.android.buildFromSource).toEqual([...new Set(readyMade)]);
});
