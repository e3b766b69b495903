/** New code reaches those packages alone whose native half is the same. This doesn't change it. */
module.exports = { sourceSkips: ["ExpoConfigVersions", "GitIgnore", "PackageJsonScriptsAll"] };
