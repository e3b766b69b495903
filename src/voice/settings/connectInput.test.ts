import { canConnect, connectInput, storedFields } from "./connectInput";

const fields = storedFields(undefined);

test.each([
  ["one without a key", { id: "local", keyless: true }, {}, true],
  ["a short key", { id: "any" }, { apiKey: " 1234567 " }, false],
  ["a key", { id: "any" }, { apiKey: " 12345678 " }, true],
  ["an own server without an address", { id: "openai-compatible" }, { apiKey: "12345678" }, false],
  ["an own server", { id: "openai-compatible" }, { baseUrl: "http://a" }, true],
])("%s can be connected: %#", (_, provider, typed, possible) => {
  expect(canConnect(provider, { ...fields, ...typed })).toBe(possible);
});

test("each provider is told only what is its own", () => {
  const typed = {
    ...fields,
    apiKey: " key ",
    baseUrl: " http://a ",
    ttsModel: " ",
    speechModel: "s",
  };
  expect(connectInput({ id: "any" }, typed, "")).toEqual({ provider: "any", apiKey: "key" });
  expect(connectInput({ id: "fish-audio" }, typed, "v")).toEqual({
    provider: "fish-audio",
    apiKey: "key",
    voiceId: "v",
    speechModel: "s",
  });
  expect(connectInput({ id: "openai-compatible" }, typed, undefined)).toEqual({
    provider: "openai-compatible",
    apiKey: "key",
    baseUrl: "http://a",
  });
});
