import { recognitionLocaleTag, supportedSpeechTag } from "./speechLanguages";

test.each([
  ["en", "fr_CA", "fr-CA"],
  ["de", "fr-FR", "de-DE"],
  ["es", "es-419", "es-MX"],
  ["zh-CN", "zh-TW", "zh-CN"],
  ["en", "pt", "pt-BR"],
  ["en", "", "en-US"],
  ["en", "sw", "sw"],
])("with the app in %s on a device in %j, people speak %s", (uiLocale, device, tag) => {
  expect(recognitionLocaleTag(uiLocale, device)).toBe(tag);
});

test.each([
  ["es-AR", ["es-ES", "es-US", "es-MX"], "es-MX"],
  ["fr-BE", ["fr-CA", "fr-FR"], "fr-FR"],
  ["fr-BE", ["fr_CA"], "fr_CA"],
  ["en-GB", ["en-US", "en-GB"], "en-GB"],
  ["sw", ["en-US"], "sw"],
])("%s among %j is heard as %s", (wanted, supported, tag) => {
  expect(supportedSpeechTag(wanted, supported)).toBe(tag);
});
