/**
 * Servers in a home network speak plain HTTP, which Android refuses unless the app asks for it. The
 * app accepts it from such servers alone.
 */
const { AndroidConfig, withAndroidManifest } = require("expo/config-plugins");

module.exports = (config) =>
  withAndroidManifest(config, (manifest) => {
    const app = AndroidConfig.Manifest.getMainApplicationOrThrow(manifest.modResults);
    app.$["android:usesCleartextTraffic"] = "true";
    return manifest;
  });
