/**
 * Kestal's own inference service, the preset that connects to it without typing an address, and the
 * errors that its gateway answers with.
 */
import { normalizesTo } from "./compatibleEndpoint";
import { CONNECTION_PRESET_IDS, type ModelConnectInput } from "./connectInput";
import { DEFAULT_MODEL_CONTEXT_WINDOW, OPENAI_COMPATIBLE_PROVIDER_ID } from "./limits";

/** Normalised, as every address is that it is compared with. */
export const KESTAL_INFERENCE_BASE_URL = "https://inference.kestal.example/v1";
export const KESTAL_MAIN_MODEL_ID = "kestal-main";
export const KESTAL_EMBEDDINGS_MODEL_ID = "kestal-embeddings";
/**
 * One mutable array, shared with the preset below; applyConnectionPreset therefore hands out a
 * copy of it.
 */
export const KESTAL_INFERENCE_MODEL_IDS = [KESTAL_MAIN_MODEL_ID, KESTAL_EMBEDDINGS_MODEL_ID];
export const KESTAL_MAIN_CONTEXT_WINDOW = DEFAULT_MODEL_CONTEXT_WINDOW;
export const KESTAL_EMBEDDINGS_DIMENSIONS = 1024;
/** Where the service keeps data. */
export const KESTAL_INFERENCE_RESIDENCY_REGION = "br";

/**
 * The id comes from the list behind the input schema's enum, so the schema and this table agree on
 * it. "as const" keeps the literal types that ConnectionPreset is derived from.
 */
const PRESETS = [
  {
    id: CONNECTION_PRESET_IDS[0],
    label: "Kestal Inference",
    description:
      "Kestal's own inference gateway. Chat, agent runs and function calls on kestal-main.",
    provider: OPENAI_COMPATIBLE_PROVIDER_ID,
    baseUrl: KESTAL_INFERENCE_BASE_URL,
    defaultModelId: KESTAL_MAIN_MODEL_ID,
    modelIds: KESTAL_INFERENCE_MODEL_IDS,
    apiProtocol: "chat-completions",
    requiresApiKey: true,
    residency: KESTAL_INFERENCE_RESIDENCY_REGION,
    contextWindow: KESTAL_MAIN_CONTEXT_WINDOW,
  },
] as const;
export type ConnectionPreset = (typeof PRESETS)[number];

export function connectionPresets(): readonly ConnectionPreset[] {
  return PRESETS;
}

/**
 * An undefined id finds nothing, since each preset has one, so callers may pass an optional field
 * directly.
 */
export function connectionPreset(id: string | undefined): ConnectionPreset | undefined {
  return PRESETS.find((preset) => preset.id === id);
}

/**
 * The address is normalised first, so blanks around it, a slash at its end or a missing "/v1"
 * don't prevent a match. Text that is no valid address gives false.
 */
export function isKestalInferenceBaseUrl(url: string | undefined): boolean {
  return normalizesTo(KESTAL_INFERENCE_BASE_URL, url);
}

/**
 * Recognises a connection whose address was typed by hand without naming the preset.
 */
export function presetForBaseUrl(url: string | undefined): ConnectionPreset | undefined {
  if (!isKestalInferenceBaseUrl(url)) return undefined;
  return PRESETS.find((preset) => preset.baseUrl === KESTAL_INFERENCE_BASE_URL);
}

/** What the user has typed stays, save for the provider. */
export function applyConnectionPreset(input: ModelConnectInput): ModelConnectInput {
  // A preset named in the input wins; the address is consulted only when none is found by id.
  const preset = connectionPreset(input.preset) ?? presetForBaseUrl(input.baseUrl);
  if (!preset) return input;
  // Blanks count as nothing typed, but text with content is returned as it was typed, untrimmed.
  const typedOr = (text: string | undefined, fallback: string) => (text?.trim() ? text : fallback);
  // The input is spread first so that the fields after it can override it. An empty
  // enabledModelIds stays, because "??" replaces only a missing list, while "||" replaces a
  // context window of 0 as well as an absent one with the preset's 262,144.
  return {
    ...input,
    provider: preset.provider,
    baseUrl: typedOr(input.baseUrl, preset.baseUrl),
    modelId: typedOr(input.modelId, preset.defaultModelId),
    label: typedOr(input.label, preset.label),
    enabledModelIds: input.enabledModelIds ?? [...preset.modelIds],
    contextWindow: input.contextWindow || preset.contextWindow,
  };
}

/**
 * Compares exactly, so case and surrounding blanks matter.
 */
export function isKestalInferenceModelId(id: string): boolean {
  return KESTAL_INFERENCE_MODEL_IDS.includes(id);
}

/**
 * "as const" makes each value a literal type; without it InferenceErrorCode would widen to any
 * string.
 */
export const INFERENCE_ERROR_CODES = {
  rateLimited: "inference_rate_limited",
  upstreamUnavailable: "inference_upstream_unavailable",
  unauthorized: "inference_unauthorized",
  invalidRequest: "inference_invalid_request",
  routeUnavailable: "inference_route_unavailable",
  residencyBlocked: "inference_residency_blocked",
  policyInvalid: "inference_policy_invalid",
} as const;
export type InferenceErrorCode = (typeof INFERENCE_ERROR_CODES)[keyof typeof INFERENCE_ERROR_CODES];

/** 500 is missing on purpose: the same request would most likely fail again. */
export const INFERENCE_RETRYABLE_STATUSES = [429, 502, 503, 504];

/**
 * Carries the code and the status side by side. Neither is derived from the other, so whoever
 * creates the error must pass a fitting pair.
 */
export class InferenceGatewayError extends Error {
  /**
   * Without this the name would be the inherited "Error". Field initialisers run after super(), so
   * a subclass's own name replaces this one.
   */
  override name = "InferenceGatewayError";

  constructor(
    readonly code: InferenceErrorCode,
    readonly status: number,
    message: string,
    readonly retryAfterSeconds?: number,
  ) {
    super(message);
  }
}

/**
 * Fixes the code and the status 429, leaving the wait and the message to the caller. The wait may
 * be absent, so check it before use.
 */
export class InferenceRateLimitError extends InferenceGatewayError {
  override name = "InferenceRateLimitError";

  constructor(
    retryAfterSeconds?: number,
    message = "The inference service is at capacity. Try again shortly.",
  ) {
    super(INFERENCE_ERROR_CODES.rateLimited, 429, message, retryAfterSeconds);
  }
}

/**
 * Judges the bare status, for when there is no error object; 429 gives true and 500 gives false.
 */
export function isRetryableInferenceStatus(status: number): boolean {
  return INFERENCE_RETRYABLE_STATUSES.includes(status);
}

/**
 * Judges by class and code and never looks at the status: an "inference_unauthorized" error with
 * status 502 gives false here, though isRetryableInferenceStatus(502) is true. The parameter is
 * unknown, so anything caught can be passed in.
 */
export function isRetryableInferenceError(error: unknown): boolean {
  if (error instanceof InferenceRateLimitError) return true;
  return (
    error instanceof InferenceGatewayError &&
    error.code === INFERENCE_ERROR_CODES.upstreamUnavailable
  );
}
