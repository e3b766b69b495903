/**
 * Lets an installed app learn of newer ones: says where its code is renewed from, and numbers each
 * package by the minute in which it was made. Android takes none with a lower number.
 */
const { relative, resolve } = require("node:path");
const { AndroidConfig, withAndroidManifest } = require("expo/config-plugins");
const { readSettings, wrongSettings } = require("./settings");

const MINUTE = 60_000;

module.exports = (config) => {
  const settings = readSettings();
  const wrong = wrongSettings(settings);
  if (wrong.length > 0) throw Object.assign(new Error(wrong.join("\n")), { name: "ConfigError" });
  config.android.versionCode = Math.floor(Date.now() / MINUTE);
  // Only here: in the configuration itself, updates would change which packages a new code fits.
  return withAndroidManifest(config, async (manifest) => {
    const { projectRoot } = manifest.modRequest;
    const { EXPO_PUBLIC_UPDATES_URL: url, EXPO_PUBLIC_UPDATES_CERTIFICATE: certificate } = settings;
    const updates = url && {
      url,
      codeSigningCertificate: relative(projectRoot, resolve(projectRoot, certificate)),
      codeSigningMetadata: { keyid: "main", alg: "rsa-v1_5-sha256" },
    };
    const withUpdates = { ...manifest, updates };
    await AndroidConfig.Updates.setUpdatesConfigAsync(
      projectRoot,
      withUpdates,
      manifest.modResults,
    );
    return manifest;
  });
};
