import { accountTimeZone } from "../service/accountTimeZone";
import { canonicalTimeZone } from "./canonicalTimeZone";
import { dateText, setClockHours } from "./dateText";
import { matchUiLocale } from "./matchUiLocale";
import { textDirectionForLocale } from "./textDirection";

const supported = ["pt-BR", "en", "zh-CN", "zh-TW", "ru", "de", "nl", "ja", "es"] as const;

test.each([
  ["pt-BR", ["pt", "PT-pt", "pt_BR", " pt-BR "]],
  ["es", ["es-419", "ES_mx"]],
  ["zh-TW", ["zh-Hant", "zh_HK", "zh-MO", "zh-Hant-TW"]],
  ["zh-CN", ["zh", "zh-Hans-HK", "zh-SG"]],
  ["de", ["de-AT"]],
  ["en", ["en-GB", "fr-FR", "ptx", "iw-IL", "", "  ", null]],
])("%s is the language for %j", (locale, tags) => {
  expect(new Set(tags.map((tag) => matchUiLocale(tag, supported)))).toEqual(new Set([locale]));
});

test("every supported language is its own match, and Hebrew answers to its old code", () => {
  expect(supported.map((locale) => matchUiLocale(locale, supported))).toEqual(supported);
  expect(matchUiLocale("iw", ["he"])).toBe("he");
});

test.each([
  ["AR_eg", "rtl"],
  ["he-IL", "rtl"],
  ["iw", "ltr"],
  ["pt-BR", "ltr"],
  ["", "ltr"],
])("%j is written %s", (locale, direction) => {
  expect(textDirectionForLocale(locale)).toBe(direction);
});

test.each([
  ["Asia/Calcutta", "Asia/Kolkata"],
  ["Asia/Kolkata", "Asia/Kolkata"],
  ["europe/kiev", "Europe/Kyiv"],
  ["Brazil/East", "America/Sao_Paulo"],
  ["Etc/UTC", "UTC"],
  ["Mars/Olympus", "Mars/Olympus"],
  ["constructor", "constructor"],
])("the time zone %s is %s", (zone, name) => {
  expect(canonicalTimeZone(zone)).toBe(name);
});

test.each([
  [{ timezone: "Asia/Tokyo", locale: "pt-BR" }, "Asia/Tokyo"],
  [{ timezone: "Mars/Olympus", locale: null }, "America/Sao_Paulo"],
  [{ timezone: null, locale: "PT" }, "America/Sao_Paulo"],
  [{ timezone: "", locale: "pt_BR" }, "UTC"],
  [{ timezone: null, locale: "en" }, "UTC"],
])("the account %j lives in %s", (account, zone) => {
  expect(accountTimeZone(account)).toBe(zone);
});

test("times follow the phone's clock in each language", () => {
  const evening = new Date(2027, 2, 28, 20, 5);
  const form = { hour: "numeric", minute: "2-digit" } as const;
  const written = (hours?: 12 | 24) => {
    setClockHours(hours);
    return ["en-US", "de"].map((locale) => dateText(evening, locale, form).replace(/\s/, " "));
  };
  expect(written()).toEqual(["8:05 PM", "20:05"]);
  expect(written(24)).toEqual(["20:05", "20:05"]);
  expect(written(12)).toEqual(["8:05 PM", "8:05 PM"]);
  setClockHours(undefined);
});
