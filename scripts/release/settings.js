/**
 * What the app is told when it is built. Nobody can mend it on the phones of others, so a build stops at
 * whatever is wrong.
 */
const { X509Certificate } = require("node:crypto");
const { existsSync, readFileSync } = require("node:fs");
const { join, resolve } = require("node:path");

const ROOT = join(__dirname, "../..");
const CODE_SIGNING = "1.3.6.1.5.5.7.3.3";

/** Reads also the settings in `.env` files, which Gradle and some of Expo's tools don't read. */
function readSettings() {
  const from = { paths: [require.resolve("expo/package.json")] };
  return require(require.resolve("@expo/env", from)).load(ROOT, { silent: true });
}

/** Judges a certificate as the phone will. */
function isCertificateForCode(path) {
  try {
    const certificate = new X509Certificate(readFileSync(resolve(ROOT, path)));
    const { keyUsage, publicKey, validFrom, validTo } = certificate;
    const isValid = Date.parse(validFrom) <= Date.now() && Date.now() < Date.parse(validTo);
    return isValid && keyUsage?.includes(CODE_SIGNING) && certificate.verify(publicKey);
  } catch {
    return false;
  }
}

/** The sentences whose fault is there. */
const toldOf = (faults) => faults.flatMap(([isWrong, sentence]) => (isWrong ? sentence : []));

function wrongSettings(env) {
  const addresses = ["SERVER", "SITE", "DOWNLOAD", "UPDATES", "TERMS", "PRIVACY"].map((each) => {
    const name = `EXPO_PUBLIC_${each}_URL`;
    const value = env[name] ?? "https://unset";
    const isAddress = URL.canParse(value) && /^https?:/.test(value);
    return [!isAddress, `${name} is "${value}", which is no address that begins with https://.`];
  });
  const updates = env.EXPO_PUBLIC_UPDATES_URL;
  const certificate = env.EXPO_PUBLIC_UPDATES_CERTIFICATE;
  return toldOf([
    ...addresses,
    [
      env.EXPO_PUBLIC_DOWNLOAD_URL?.endsWith("/"),
      "EXPO_PUBLIC_DOWNLOAD_URL must not end with a slash.",
    ],
    [
      updates && !env.EXPO_PUBLIC_DOWNLOAD_URL,
      "EXPO_PUBLIC_UPDATES_URL needs EXPO_PUBLIC_DOWNLOAD_URL, too: there is the new package, where new code alone doesn't fit.",
    ],
    [
      updates && !certificate,
      "EXPO_PUBLIC_UPDATES_URL needs EXPO_PUBLIC_UPDATES_CERTIFICATE, too: without it, whoever gets hold of that address can send any code to all phones.",
    ],
    [
      certificate && !updates,
      "EXPO_PUBLIC_UPDATES_CERTIFICATE needs EXPO_PUBLIC_UPDATES_URL, too.",
    ],
    [
      certificate && !isCertificateForCode(certificate),
      `EXPO_PUBLIC_UPDATES_CERTIFICATE is "${certificate}", which is no valid certificate for signing code. "npx expo-updates codesigning:generate" makes one.`,
    ],
  ]);
}

/** What else a release for others needs: one that is signed with a key of one's own. */
function wrongForOthers(env) {
  const pages = ["EXPO_PUBLIC_TERMS_URL", "EXPO_PUBLIC_PRIVACY_URL"].map((name) => {
    const { hostname } = new URL(env[name] ?? "https://example.com");
    const sentence = `${name} leads to example.com, and people agree to that page when they sign in.`;
    return [/(^|\.)example\.com$/.test(hostname), sentence];
  });
  const { TUVI_KEYSTORE: key } = env;
  return toldOf([
    ...pages,
    [!existsSync(key), `TUVI_KEYSTORE is "${key}", where there is no file.`],
    [
      resolve(key).startsWith(join(ROOT, "android/")),
      "TUVI_KEYSTORE lies in android/, which the next prebuild deletes.",
    ],
    [!env.TUVI_KEYSTORE_PASSWORD, "TUVI_KEYSTORE needs TUVI_KEYSTORE_PASSWORD, too."],
    [!env.TUVI_KEY_ALIAS, "TUVI_KEYSTORE needs TUVI_KEY_ALIAS, too."],
  ]);
}

module.exports = { readSettings, wrongSettings, wrongForOthers };
