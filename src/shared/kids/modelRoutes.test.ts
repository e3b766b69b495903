import { KESTAL_INFERENCE_BASE_URL } from "@/contract/models/hostedInference";
import { childProviderForBaseUrl, childRouteChain, isChildProviderAllowed } from "./modelRoutes";

test.each([
  ["no address", undefined, null],
  ["no web address", "ftp://models.example", null],
  ["the hosted service", KESTAL_INFERENCE_BASE_URL, "kestal"],
  ["a provider on its own domain", "https://api.deepseek.com/v1", "deepseek"],
  ["an internal copy of it", "http://my-deepseek:8000", "deepseek"],
  ["a forbidden provider", "https://API.Anthropic.com", null],
  ["a forbidden router with a dot at the end", "https://openrouter.ai./api", null],
  ["a domain that only ends alike", "https://notopenrouter.ai", "operator"],
  ["an internal service", "http://localhost:11434", "operator"],
  ["an open connection to an address", "http://10.0.0.7", null],
  ["an open connection to a longer address", "http://[::1]:8000", null],
  ["a closed connection to it", "https://[::1]:8000", "operator"],
])("%s", (_, address, provider) => {
  expect(childProviderForBaseUrl(address)).toBe(provider);
});

test("a child is served by routes for minors, and by those that the parent agreed to", () => {
  const own = { baseUrl: "https://models.example", allowsMinors: true };
  const direct = { baseUrl: "https://api.deepseek.com", allowsMinors: true };
  const routes = [direct, { baseUrl: own.baseUrl }, { allowsMinors: true }, own];
  expect(childRouteChain(routes, { deepseekConsent: false })).toEqual([own]);
  expect(childRouteChain(routes, { deepseekConsent: true })).toEqual([direct, own]);
  expect(isChildProviderAllowed("")).toBe(false);
  expect(isChildProviderAllowed("operator", ["kestal"])).toBe(false);
});
