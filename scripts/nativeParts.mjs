// The native half of the app: the packages that autolinking brings, and the libraries that their build
// files name. Gradle knows more of them, but needs an SDK.
import { execFileSync } from "node:child_process";
import { existsSync, readdirSync, readFileSync } from "node:fs";

const REACT_NATIVE = "node_modules/react-native";

/** Licences of libraries that bring no file with them, by the beginnings of their names. */
const LICENCES = {
  "Apache-2.0":
    "androidx. com.caverock com.facebook.fbjni com.facebook.soloader com.github.penfeizhou com.google. com.squareup. com.vanniktech commons- folly javax.inject jp.wasabeef me.leolin org.jetbrains.",
  MIT: "com.facebook. fmt io.sentry nlohmannjson org.bouncycastle org.brotli",
  "Android SDK License": "com.android.",
  "BSD-2-Clause": "com.github.bumptech",
  "BSD-3-Clause": "doubleconversion gflags glog",
  "BSL-1.0": "boost fastFloat",
};

function licenceOf(name) {
  const isOf = (licence) => LICENCES[licence].split(" ").some((start) => name.startsWith(start));
  return Object.keys(LICENCES).find(isOf) ?? "unknown";
}

function autolinked(command) {
  const tool = "node_modules/expo-modules-autolinking/bin/expo-modules-autolinking.js";
  const args = [tool, command, "--platform", "android", "--json"];
  return JSON.parse(execFileSync(process.execPath, args, { encoding: "utf8" }));
}

const { modules } = autolinked("resolve");
const dependencies = Object.values(autolinked("react-native-config").dependencies);

/** Folders of packages. The app's own modules are none. */
export const nativePackages = [
  ...modules.map(({ packageName }) => packageName),
  ...dependencies.map(({ name }) => name),
]
  .map((name) => `node_modules/${name}`)
  .filter((folder) => existsSync(folder));

const catalog = readFileSync(`${REACT_NATIVE}/gradle/libs.versions.toml`, "utf8");
const versions = new Map(
  Array.from(catalog.matchAll(/^([\w-]+) ?= ?"([^"]+)"/gm), ([, name, version]) => [name, version]),
);

/** What the build file of React Native calls `libs.okhttp3.urlconnection`. */
const shortNames = new Map(
  Array.from(
    catalog.matchAll(/^([\w-]+) = \{ ?module = "([^"]+)", version\.ref = "([^"]+)"/gm),
    ([, name, library, version]) => [name.replaceAll("-", "."), [library, versions.get(version)]],
  ),
);

/** A version is often a variable of the same folder, or one that React Native sets. */
function versionOf(text, given) {
  if (/^\d/.test(given)) return given.replace(/@.*/, "");
  const [name = "none"] = given.match(/\w+(?=\W*$)/) ?? [];
  const [, own] = new RegExp(`${name}\\b[^\\n\\d]*["'=](\\d[\\w.-]*)`).exec(text) ?? [];
  return own ?? versions.get(name.toLowerCase().replace(/_?version$/, ""));
}

function librariesOf(folder) {
  const files = readdirSync(folder).filter((name) =>
    /^(build\.gradle|gradle\.properties)/.test(name),
  );
  const text = files.map((name) => readFileSync(`${folder}/${name}`, "utf8")).join("\n");
  const named = text.matchAll(
    /^\s*(?:api|implementation)[ (]+(?:libs\.([\w.]+)|(["'])([\w.-]+:[\w.-]+):?(.*?)\2)/gm,
  );
  return Array.from(named, ([, short, , name, version]) =>
    short ? shortNames.get(short) : [name, versionOf(text, version)],
  );
}

const folders = [
  `${REACT_NATIVE}/ReactAndroid`,
  ...modules.flatMap(({ projects }) => projects.map(({ sourceDir }) => sourceDir)),
  ...dependencies.flatMap(({ platforms }) => platforms.android?.sourceDir ?? []),
];

/** React Native compiles these into itself. */
const compiledIn = catalog
  .slice(catalog.indexOf("# Native Dependencies"), catalog.indexOf("[libraries]"))
  .matchAll(/^(\w+)/gm);

const { version: hermes } = JSON.parse(
  readFileSync("node_modules/hermes-compiler/package.json", "utf8"),
);

const libraries = [
  ...folders.flatMap(librariesOf),
  ...Array.from(compiledIn, ([name]) => [name, versions.get(name)]),
  // What `expo prebuild` adds: the engine, and two for moving pictures.
  ["com.facebook.hermes:hermes-android", hermes],
  ["com.facebook.fresco:animated-gif", versions.get("fresco")],
  ["com.facebook.fresco:webpsupport", versions.get("fresco")],
];

/** Gradle takes the highest version that anybody names. */
const highest = new Map();
for (const [name, version = ""] of libraries) {
  const known = highest.get(name) ?? "";
  const isHigher = version.localeCompare(known, "en", { numeric: true }) > 0;
  highest.set(name, isHigher ? version : known);
}

/** Name, version, licence. React Native itself is a package. */
export const nativeLibraries = [...highest]
  .filter(([name]) => !name.startsWith("com.facebook.react:"))
  .map(([name, version]) => [name, version, licenceOf(name)])
  .sort();
