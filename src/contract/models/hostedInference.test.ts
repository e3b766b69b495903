/*
 * Checks how the preset fills a connection input and which gateway errors are worth another try.
 * Expected results list only the fields that matter to a case, since toMatchObject ignores the
 * rest.
 */
import type { ModelConnectInput } from "./connectInput";
import {
  applyConnectionPreset,
  InferenceGatewayError,
  InferenceRateLimitError,
  isRetryableInferenceError,
  KESTAL_INFERENCE_BASE_URL,
} from "./hostedInference";

const preset = { preset: "kestal-inference" } as const;

// A blank label counts as missing, whereas an empty list of models counts as a choice and stays.
// In the last case the address lacks "/v1", and normalising adds it back before the comparison.
test.each<[string, ModelConnectInput, Partial<ModelConnectInput>]>([
  [
    "fills in what is missing",
    { ...preset, provider: "acme", label: " ", apiKey: "k" },
    {
      provider: "openai-compatible",
      baseUrl: KESTAL_INFERENCE_BASE_URL,
      modelId: "kestal-main",
      label: "Kestal Inference",
      enabledModelIds: ["kestal-main", "kestal-embeddings"],
      contextWindow: 262_144,
      apiKey: "k",
    },
  ],
  [
    "keeps what was typed",
    { ...preset, provider: "acme", label: "Mine", modelId: "m", enabledModelIds: [] },
    { label: "Mine", modelId: "m", enabledModelIds: [] },
  ],
  [
    "is recognised by its address",
    { provider: "openai-compatible", baseUrl: KESTAL_INFERENCE_BASE_URL.replace("/v1", "/") },
    { modelId: "kestal-main" },
  ],
])("the preset %s", (_, input, filled) => {
  expect(applyConnectionPreset(input)).toMatchObject(filled);
});

test("another server's connection stays as it is", () => {
  const input = { provider: "openai-compatible", baseUrl: "http://localhost" };
  // toBe asks for the same object, so an input that matches no preset must come back uncopied.
  expect(applyConnectionPreset(input)).toBe(input);
});

test("a busy or missing gateway is asked again, a refusing one is not", () => {
  // The status is 502 in both refusals, so the differing results below depend on the code alone.
  const refused = (code: InferenceGatewayError["code"]) =>
    isRetryableInferenceError(new InferenceGatewayError(code, 502, "no"));
  const busy = new InferenceRateLimitError(3);
  expect(busy).toMatchObject({
    name: "InferenceRateLimitError",
    code: "inference_rate_limited",
    status: 429,
    retryAfterSeconds: 3,
    message: "The inference service is at capacity. Try again shortly.",
  });
  expect(isRetryableInferenceError(busy)).toBe(true);
  expect(refused("inference_upstream_unavailable")).toBe(true);
  expect(refused("inference_unauthorized")).toBe(false);
  // An error that doesn't come from the gateway classes is not retried.
  expect(isRetryableInferenceError(new Error("no"))).toBe(false);
});
