/**
 * Signs releases with the key that Gradle's properties name. The template takes one that everybody has:
 * whoever likes could build an update that Android installs over the app.
 */
const { withAppBuildGradle } = require("expo/config-plugins");

/** What the template says, and what stands there instead. */
const CHANGES = [
  [
    "\nandroid {\n",
    `
/** A key of one's own. Without it, a release is for one's own phone alone. */
def ownKey = findProperty('TUVI_KEYSTORE')

if (ownKey) {
    def checkRelease = tasks.register('checkRelease', Exec) {
        workingDir projectRoot
        environment 'TUVI_KEYSTORE', file(ownKey)
        environment 'TUVI_KEYSTORE_PASSWORD', findProperty('TUVI_KEYSTORE_PASSWORD') ?: ''
        environment 'TUVI_KEY_ALIAS', findProperty('TUVI_KEY_ALIAS') ?: ''
        commandLine 'node', 'scripts/release/check.js'
    }
    tasks.matching { it.name == 'createBundleReleaseJsAndAssets' }.configureEach { it.dependsOn(checkRelease) }
} else {
    tasks.matching { it.name in ['assembleRelease', 'bundleRelease'] }.configureEach {
        it.doLast { println "This release is signed with a key that everybody has. Don't hand it on." }
    }
}

android {
`,
  ],
  [
    "    signingConfigs {\n",
    `    signingConfigs {
        release {
            if (ownKey) {
                storeFile file(ownKey)
                storePassword findProperty('TUVI_KEYSTORE_PASSWORD')
                keyAlias findProperty('TUVI_KEY_ALIAS')
                keyPassword findProperty('TUVI_KEYSTORE_PASSWORD')
            }
        }
`,
  ],
  [
    `            // Caution! In production, you need to generate your own keystore file.
            // see https://reactnative.dev/docs/signed-apk-android.
            signingConfig signingConfigs.debug
`,
    `            signingConfig(ownKey ? signingConfigs.release : signingConfigs.debug)
`,
  ],
];

function changed(text, [from, to]) {
  if (text.split(from).length !== 2) throw new Error(`Expo's template has changed: ${from}`);
  return text.replace(from, () => to);
}

module.exports = (config) =>
  withAppBuildGradle(config, (gradle) => {
    const { contents } = gradle.modResults;
    if (!contents.includes("ownKey"))
      gradle.modResults.contents = CHANGES.reduce(changed, contents);
    return gradle;
  });
