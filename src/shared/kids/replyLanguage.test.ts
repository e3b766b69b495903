import {
  type DetectedLanguage,
  inputLanguageVerdict,
  isPlaceable,
  proseOf,
  recentSentence,
  replyVerdict,
} from "./replyLanguage";

const detecting =
  (language: string, confidence = 1, reliable = true) =>
  async (): Promise<DetectedLanguage> => ({ language, reliable, confidence });

const FRENCH = "Je voudrais bien apprendre les fractions avec toi";

test.each([
  ["seven letters", "a b c defg", false],
  ["three words", "abc def ghi", false],
  ["four words", "abc def ghi jkl", true],
  ["one word in another script", "здравствуйте", true],
])("%s", (_, text, placeable) => {
  expect(isPlaceable(text)).toBe(placeable);
});

test.each([
  ["Galician, which is taken for Portuguese", FRENCH, detecting("gl"), "allow"],
  ["French for certain", FRENCH, detecting("fr", 0.96), "off"],
  ["French perhaps", FRENCH, detecting("fr", 0.94), "unknown"],
  ["French in few words", FRENCH.slice(3), detecting("fr"), "unknown"],
  ["French without evidence", FRENCH, detecting("fr", 1, false), "unknown"],
  ["data", `{"text": "${FRENCH}"}`, detecting("fr"), "unknown"],
  ["an address and marks", "**_https://a.example/one/two/three_**", detecting("fr"), "unknown"],
])("a reply in %s", async (_, text, detect, verdict) => {
  expect(await replyVerdict(text, detect)).toBe(verdict);
});

test("links leave their label, and what stands around them", async () => {
  const detect = jest.fn(detecting("pt"));
  await replyVerdict("1. Veja [a lição](https://a.example/x) de hoje (é curta)", detect);
  expect(detect).toHaveBeenCalledWith("Veja a lição de hoje (é curta)");
});

test("a message that is only partly in another language is mixed", async () => {
  const detect = async (text: string) => ({
    language: text.startsWith("Quero") ? "pt" : "fr",
    reliable: true,
  });
  const down = () => Promise.reject(new Error("down"));
  const verdict = (text: string, judge?: () => Promise<string>) =>
    inputLanguageVerdict(text, detect, judge);
  expect(await verdict(`${FRENCH}. Quero aprender frações hoje`)).toBe("mixed");
  expect(await verdict(FRENCH)).toBe("off");
  expect(await verdict(FRENCH, down)).toBe("off");
  expect(await verdict(FRENCH, async () => "none")).toBe("unknown");
});

test.each([
  ["one mark", "Muito bem. Vamos continuar.", "Vamos continuar."],
  ["several marks", "Muito bem! Vamos continuar?!  ", "Vamos continuar?!"],
  ["dots", "Muito bem: vamos ver...", "vamos ver..."],
  ["no mark", "Muito bem\nvamos ver", "vamos ver"],
  ["more than fits", `Sim. ${"a".repeat(298)}🦊🦊`, `${"a".repeat(296)}🦊🦊`],
])("the last sentence ends with %s", (_, text, sentence) => {
  expect(recentSentence(text)).toBe(sentence);
});

test("code is no prose, also while its end is still to come", () => {
  expect(proseOf("Veja:\n```js\na()\n```\nfim ```b()")).toBe("Veja:\n\nfim ");
  expect(proseOf(" [1, 2]")).toBe("");
});

test("a long reply without words is read in a moment", async () => {
  const started = process.cpuUsage();
  for (const piece of ["\n", "\r", "[", "1", "- ", "http://", "```"]) {
    await replyVerdict(`a${piece.repeat(100_000 / piece.length)}`, detecting("pt"));
  }
  expect(process.cpuUsage(started).user / 1_000).toBeLessThan(2_000);
});
