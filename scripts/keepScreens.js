/**
 * Android closes all screens and opens the app's first one when the phone's language or text size
 * changes or a keyboard with arrow keys is attached, unless the app says that it needs no new start
 * for that.
 */
const { AndroidConfig, withAndroidManifest } = require("expo/config-plugins");

module.exports = (config) =>
  withAndroidManifest(config, (manifest) => {
    const { $: activity } = AndroidConfig.Manifest.getMainActivityOrThrow(manifest.modResults);
    const known = activity["android:configChanges"].split("|");
    const changes = new Set([...known, "locale", "layoutDirection", "fontScale", "navigation"]);
    activity["android:configChanges"] = [...changes].join("|");
    return manifest;
  });
