const babel = ["babel-jest", { caller: { name: "metro", bundler: "metro" } }];

/** Packages that ship ES modules. Babel must never be asked to read its own parts. */
const readByBabel =
  ".*\\.mjs$|@?expo|@?react-native|@sentry/react-native|standard-navigation|@noble|jose|nanostores|temporal-";
const keyboard = "react-native-keyboard-controller";

const project = (displayName, tests, more) => ({
  displayName,
  testMatch: [`<rootDir>/${tests}`],
  modulePathIgnorePatterns: ["<rootDir>/android/"],
  moduleNameMapper: {
    "^@/platform/(.*)$": ["<rootDir>/src/platform/$1.web", "<rootDir>/src/platform/$1"],
    "^@/(.*)$": "<rootDir>/src/$1",
    [`^${keyboard}$`]: `${keyboard}/jest`,
  },
  transform: { "\\.mjs$": babel },
  transformIgnorePatterns: [
    `/node_modules/(?!(${readByBabel}))`,
    "/node_modules/(react-native-(reanimated|worklets)/plugin|@react-native/babel-preset)/",
  ],
  setupFilesAfterEnv: ["<rootDir>/scripts/jestPatience.js"],
  ...more,
});

/**
 * `logic` runs in Node, `native` as Android, `web` as a browser. No test has a device, so everywhere
 * `@/platform/…` is the browser twin, which works in memory where there is no page.
 */
module.exports = {
  // Far more than anything takes, so that a busy machine fails nothing.
  testTimeout: 180_000,
  projects: [
    project("logic", "{src,server,scripts}/**/*.test.ts", {
      transform: { "\\.(m?js|tsx?)$": babel },
    }),
    project("native", "src/**/*.test.tsx", {
      preset: "jest-expo/android",
      resolver: "react-native-worklets/jest/resolver.js",
      setupFiles: ["react-native-gesture-handler/jestSetup.js"],
    }),
    project("web", "src/**/*.test.web.tsx", {
      preset: "jest-expo/web",
      testEnvironment: "<rootDir>/scripts/jestPage.js",
    }),
  ],
};
