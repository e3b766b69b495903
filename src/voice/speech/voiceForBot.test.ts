import { candidates, pickUnusedVoice } from "./voiceForBot";

test.each([
  ["their own region", "en-GB", "en-AU en-GB en-US", "en-GB"],
  ["their way of writing", "zh-Hans-CN", "zh-CN zh-TW", "zh-CN"],
  ["their part of the world", "es-AR", "es-ES es-US", "es-US"],
  ["whatever there is", "en-NZ", "en-AU en-GB", "en-AU en-GB"],
  ["what no other bot has", "en-US", "en-US en-US2", "en-US2", "en-US"],
  ["the better of the free ones", "en-US", "en-US en-US+", "en-US+"],
])("people hear %s", (_, tag, voices, heard, used = "") => {
  const all = voices.split(" ").map((identifier) => ({
    identifier,
    name: identifier,
    language: identifier.slice(0, 5),
    isEnhanced: identifier.endsWith("+"),
  }));
  expect(candidates(all, new Set([used]), tag).join(" ")).toBe(heard);
});

test("a bot always begins at the same voice, and goes on to the first free one", () => {
  const voices = ["a", "b", "c", "d"];
  expect(pickUnusedVoice(voices, new Set(), "ab")).toBe("b");
  expect(pickUnusedVoice(voices, new Set(["b", "c"]), "ab")).toBe("d");
  expect(pickUnusedVoice(voices, new Set(voices), "ab")).toBe("b");
});
