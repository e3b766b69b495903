const { getDefaultConfig } = require("expo/metro-config");

const config = getDefaultConfig(__dirname);

// A module runs when it is first used, so the start pays only for what the first screen needs.
config.transformer.getTransformOptions = async () => ({ transform: { inlineRequires: true } });

// Schemas can explain themselves in fifty languages, which nobody reads here.
const isSchemaLocales = ({ originModulePath }, name) =>
  name.endsWith("/locales/index.js") && /[\\/]node_modules[\\/]zod[\\/]/.test(originModulePath);
config.resolver.resolveRequest = (context, name, platform) =>
  isSchemaLocales(context, name)
    ? { type: "empty" }
    : context.resolveRequest(context, name, platform);

module.exports = config;
