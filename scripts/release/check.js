// Gradle runs this before it builds a release for others.
const { readSettings, wrongForOthers, wrongSettings } = require("./settings");

process.env.NODE_ENV ??= "production";
const settings = readSettings();
const wrong = [wrongSettings, wrongForOthers]
  .map((find) => find(settings))
  .find(({ length }) => length > 0);
for (const sentence of wrong ?? []) console.error(sentence);
process.exitCode = wrong ? 1 : 0;
