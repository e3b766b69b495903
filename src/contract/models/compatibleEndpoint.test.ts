/*
 * Checks how typed server addresses are normalised, refused and matched with saved ones, and which
 * connection is picked for a model. The tables run each address through the normaliser and then
 * feed it back in or try to match it with itself. The later tests cover the key rule for Ollama
 * Cloud and the fallback order of the connection choice.
 */
import {
  isOllamaCloudBaseUrl,
  normalizeOpenAiCompatibleBaseUrl,
  OLLAMA_CLOUD_BASE_URL,
  openAiCompatibleConnectReady,
  savedCompatibleEndpointMatches,
  selectCompatibleModelCredential,
} from "./compatibleEndpoint";

test.each([
  ["a bare server", "http://192.168.1.5:8080", "http://192.168.1.5:8080/v1"],
  ["a slash at its end", " http://192.168.1.5:8080/ ", "http://192.168.1.5:8080/v1"],
  ["a version with a slash", "https://a.example/api/v4//", "https://a.example/api/v4"],
  ["a version in the middle", "https://a.example/v1beta/openai", "https://a.example/v1beta/openai"],
  ["a version in capitals is none", "https://a.example/V1", "https://a.example/V1/v1"],
  ["query and fragment", "https://A.example:443/?key=1#top", "https://a.example/v1"],
])("normalises %s", (_, typed, normalized) => {
  expect(normalizeOpenAiCompatibleBaseUrl(typed)).toBe(normalized);
  // Normalising a normalised address must change nothing, since a match compares a freshly
  // normalised address with the stored one.
  expect(normalizeOpenAiCompatibleBaseUrl(normalized)).toBe(normalized);
});

// "localhost:8080" does parse as a URL, with "localhost:" as its scheme, so it fails on the scheme
// and not as a relative address.
test.each([
  ["a host without a scheme", "a.example/v1", "Base URL must be an absolute HTTP(S) URL"],
  ["a host with a port", "localhost:8080", "Base URL must use http or https"],
  ["another scheme", "ftp://a.example", "Base URL must use http or https"],
  ["a user name", "https://ada@a.example", "Base URL must not contain credentials"],
])("refuses %s", (_, typed, message) => {
  expect(() => normalizeOpenAiCompatibleBaseUrl(typed)).toThrow(message);
  // Even identical texts don't match when the address is refused, because the error is turned into
  // false.
  expect(savedCompatibleEndpointMatches(typed, typed)).toBe(false);
});

test("nothing matches an endpoint that was never saved", () => {
  expect(savedCompatibleEndpointMatches("", "")).toBe(false);
  expect(savedCompatibleEndpointMatches("https://a.example", undefined)).toBe(false);
  expect(savedCompatibleEndpointMatches("https://a.example", "https://a.example/v1")).toBe(true);
});

test("only Ollama Cloud needs a key", () => {
  const ready = (baseUrl: string, apiKey?: string) =>
    openAiCompatibleConnectReady({ baseUrl, modelId: "m", apiKey });
  // A key of blanks counts as no key.
  expect(ready(OLLAMA_CLOUD_BASE_URL, " ")).toBe(false);
  expect(ready(OLLAMA_CLOUD_BASE_URL, "key")).toBe(true);
  expect(ready("http://localhost:8080")).toBe(true);
  expect(isOllamaCloudBaseUrl(undefined)).toBe(false);
});

test("a model is served by the preferred connection, else by one that lists it", () => {
  const open = { defaultModel: "a" };
  // The default model "a" is missing from this connection's own list, yet the connection still
  // serves it, because the default is checked first.
  const limited = { defaultModel: "a", enabledModelIds: ["b"] };
  const other = { enabledModelIds: ["c"] };
  const all = [open, limited, other];
  expect(selectCompatibleModelCredential(limited, all, "a")).toBe(limited);
  expect(selectCompatibleModelCredential(limited, all, "c")).toBe(other);
  // A preferred connection that has a list is no fallback for unlisted models; one without a list,
  // as in the next case, is.
  expect(selectCompatibleModelCredential(limited, all, "unlisted")).toBeUndefined();
  expect(selectCompatibleModelCredential(open, all, "unlisted")).toBe(open);
});
