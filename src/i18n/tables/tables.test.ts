import { readdirSync, readFileSync } from "node:fs";
import { AI_DATA_DISCLOSURES } from "@/contract/account/aiConsentValues";
import { LABELLED_TOOL_NAMES, toolLabel } from "@/shared/live/toolLabels";
import { RUN_ERROR_LIMIT_MESSAGES } from "@/shared/runs/runErrorTexts";
import { UI_LOCALES } from "../uiLocales";
import { untranslatedPtBr } from "../untranslated";
import { tableFor } from "./tables";

const sources = readdirSync("src", { recursive: true, encoding: "utf8" })
  .filter((path) => /^(?!contract|i18n).*(?<!\.test|\.test\.web)\.tsx?$/.test(path))
  .map((path) => ({ path, source: readFileSync(`src/${path}`, "utf8") }));

const IN_A_CALL = /(?<![\w.])t\(\s*("(?:[^"\\]|\\.)*")/g;
/** Why a run failed is decided in one place and translated in another: each sentence counts. */
const RUN_ERRORS = /runs\/(?:providerFailure|runError)\.ts$|runErrorAdvice\.ts$/;
const SENTENCE = /("[^"\\\n]+ [^"\\\n]+\.")/g;

/** Every text that the app shows. */
const spoken = new Set<string>([
  ...sources.flatMap(({ path, source }) =>
    [
      ...source.matchAll(IN_A_CALL),
      ...(RUN_ERRORS.test(path) ? source.matchAll(SENTENCE) : []),
    ].map(([, text = ""]) => JSON.parse(text)),
  ),
  ...Object.values(RUN_ERROR_LIMIT_MESSAGES).flatMap((periods) => Object.values(periods)),
  ...Object.values(AI_DATA_DISCLOSURES),
  ...LABELLED_TOOL_NAMES.map((name) => toolLabel(name, "en")),
]);

const languages = UI_LOCALES.filter((locale) => locale !== "en");
const placeholders = (text: string) => (text.match(/\{\w+\}/g) ?? []).sort().join();

test.each(languages)("%s has every text of the app, with the same placeholders", (locale) => {
  const messages = tableFor(locale)?.messages ?? {};
  expect([...spoken].filter((text) => !Object.hasOwn(messages, text))).toEqual([]);
  const broken = Object.entries(messages).filter(
    ([key, text]) => !text.trim() || placeholders(key) !== placeholders(text),
  );
  expect(broken).toEqual([]);
});

test("nothing is left in English in pt-BR, except what is meant to be", () => {
  expect(untranslatedPtBr(Object.entries(tableFor("pt-BR")?.messages ?? {}))).toEqual([]);
  expect(
    untranslatedPtBr([
      ["Save", "Save"],
      ["Search", " "],
      ["Find", "find"],
      ["Status", "Status"],
      ["{a} · {b}", "{a} · {b}"],
    ]),
  ).toEqual(["Save", "Search"]);
});

test("a text stands in one area of a table only", () => {
  const areas = readdirSync("src/i18n/tables/pt-BR").filter((file) => file !== "index.ts");
  const keys = areas.flatMap((file) => Object.keys(require(`./pt-BR/${file}`).default));
  expect(keys.filter((key, at) => keys.indexOf(key) !== at)).toEqual([]);
});
