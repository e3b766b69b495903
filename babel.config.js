module.exports = (api) => {
  const isWeb = api.caller((caller) => caller?.platform === "web");
  // Browsers run worklets where they stand, and need no copy of their code for another thread.
  const worklets = ["react-native-worklets/plugin", { omitNativeOnlyData: true }];
  return {
    presets: [["babel-preset-expo", { worklets: !isWeb }]],
    plugins: isWeb ? [worklets] : [],
    env: { test: { plugins: ["./scripts/jestImport.js"] } },
  };
};
