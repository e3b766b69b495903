/**
 * Who may import whom. A folder imports what stands before it in `row`, never what comes after.
 * ARCHITECTURE.md shows the same row as a picture.
 */
/** Features import each other in this order, so that no two of them hang on each other. */
const featureRow = [
  "capabilities",
  "voice",
  "messages",
  "computer|artifacts",
  "thread",
  "account",
  "home",
  "bots",
  "kids",
];
const features = featureRow.join("|");
const row = ["platform", "contract", "shared", "i18n", "client", "ui", features, "shell", "app"];
const inside = (...names) => `^src/(${names.join("|")})/`;
const forbid = (name, from, to) => ({ name, severity: "error", from, to });

/**
 * Contract files without schemas, whose values the running app may import. Schemas take a phone too
 * long to create, so everything else reaches the app as types only.
 */
const lightContract = [
  "base/(thinkingLevels|timeZone|networkAddress|clientBuild|customHeaders)",
  "thread/(tableHtml|replyValues|runValues|attachments)",
  "bots/(botValues|groupValues|avatar|computerValues|memoryIndex)",
  "account/(identityConfirmation|signupSurvey|aiConsentValues)",
  "integrations/(integrationValues|pluginValues)",
  "models/(limits|cloudflare|compatibleEndpoint|choices)",
  "secrets/(websiteLogin|names|authValues)",
  "kids/kidsValues",
  "service/voiceErrors",
];
const light = `^src/contract/(${lightContract.join("|")})\\.ts$`;

/** What the app runs, too, of the folders below. */
const alsoInApp = [
  "kids/(bandLimits|callForHelp|childChatItems|childTexts|helpWords|kidsApi|kidsCopy)",
  "skills/(simpleYaml|skillMd)",
].join("|");
/** Shared logic that only the service runs. It reads and writes with the full schemas. */
const serviceSide = `^src/shared/(?!(${alsoInApp})\\.ts$)(agentImport|skills|selfUpdate|service|teach|kids)/`;
const tests = "\\.test\\.tsx?$";

module.exports = {
  forbidden: [
    ...row
      .slice(0, -1)
      .map((name, at) =>
        forbid(
          `${name.split("|")[0]}-looks-back-only`,
          { path: inside(name) },
          { path: inside(...row.slice(at + 1)) },
        ),
      ),
    ...featureRow
      .slice(0, -1)
      .map((name, at) =>
        forbid(
          `${name}-knows-earlier-features-only`,
          { path: inside(name) },
          { path: inside(...featureRow.slice(at + 1)) },
        ),
      ),
    forbid(
      "folder-not-in-row",
      {},
      { path: "^src/", pathNot: [inside(...row), "^src/index\\.ts$"] },
    ),
    forbid("no-cycle", {}, { circular: true }),
    forbid("no-unresolved", {}, { couldNotResolve: true }),
    forbid(
      "app-takes-heavy-contract-as-types",
      { path: "^src/", pathNot: ["^src/contract/", serviceSide, tests] },
      { path: "^src/contract/", pathNot: light, dependencyTypesNot: ["type-only"] },
    ),
    forbid(
      "app-keeps-out-of-the-service",
      { path: "^src/", pathNot: ["^src/contract/", serviceSide, tests] },
      { path: serviceSide, dependencyTypesNot: ["type-only"] },
    ),
    forbid(
      "light-contract-stays-light",
      { path: light },
      { path: "^src/contract/", pathNot: light, dependencyTypesNot: ["type-only"] },
    ),
    forbid(
      "app-creates-no-schemas",
      { path: ["^src/(?!contract/)", light], pathNot: [serviceSide, tests] },
      { path: "^node_modules/zod/", dependencyTypesNot: ["type-only"] },
    ),
    forbid(
      "server-knows-contract-and-shared",
      { path: "^server/" },
      { path: "^src/", pathNot: inside("contract", "shared") },
    ),
    forbid(
      "schedules-are-computed-on-servers",
      { path: "^src/", pathNot: ["^src/shared/service/cron/", tests] },
      { path: "^node_modules/(croner|temporal-polyfill)/", reachable: true },
    ),
    forbid(
      "plain-typescript",
      { path: ["^server/", inside("contract", "shared")] },
      { path: "node_modules/@?(react|expo)", reachable: true },
    ),
  ],
  options: {
    doNotFollow: { path: "node_modules" },
    tsConfig: { fileName: "tsconfig.json" },
    tsPreCompilationDeps: true,
    enhancedResolveOptions: {
      exportsFields: ["exports"],
      conditionNames: ["import", "require", "types", "default"],
    },
  },
};
