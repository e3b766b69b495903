const { getDefaultConfig } = require("expo/metro-config");

const config = getDefaultConfig(__dirname);

// A module runs when it is first used, so the start pays only for what the first screen needs.
config.transformer.getTransformOptions = async () => ({ transform: { inlineRequires: true } });

// What a build is told stands in its files, also in those that are kept for the next one. The tests are
// always told the same.
if (!process.env.EXPO_NO_DOTENV) {
  const told = Object.entries(process.env).filter(([name]) => name.startsWith("EXPO_PUBLIC_"));
  config.cacheVersion = JSON.stringify(told.sort());
}

module.exports = config;
