/** Addresses of servers that speak the OpenAI-compatible API, and which connection serves a model. */

/** In normalised form, as every stored address is. */
export const OLLAMA_CLOUD_BASE_URL = "https://ollama.com/v1";

export const OPENAI_COMPATIBLE_BASE_URL_HINT =
  "Paste the OpenAI-compatible address from your server. Tuvi adds /v1 if needed.";

export const DEFAULT_COMPATIBLE_TTS_MODEL = "mlx-community/Kokoro-82M-bf16";
export const DEFAULT_COMPATIBLE_STT_MODEL = "mlx-community/whisper-large-v3-turbo-asr-fp16";

/** Fails with a message that can be shown. */
export function normalizeOpenAiCompatibleBaseUrl(text: string): string {
  const url = parseUrl(text.trim());
  if (!url) throw new Error("Base URL must be an absolute HTTP(S) URL");
  if (url.protocol !== "http:" && url.protocol !== "https:") {
    throw new Error("Base URL must use http or https");
  }
  if (url.username || url.password) throw new Error("Base URL must not contain credentials");

  const segments = url.pathname.split("/");
  while (segments.at(-1) === "") segments.pop();
  const path = segments.join("/");
  const hasVersion = segments.some((segment) => /^v\d+[a-z]*$/.test(segment));
  return url.origin + (hasVersion ? path : `${path}/v1`);
}

function parseUrl(text: string): URL | undefined {
  try {
    return new URL(text);
  } catch {
    return undefined;
  }
}

/** False as well for what is no such address at all. */
export function normalizesTo(expected: string | undefined, text = ""): boolean {
  try {
    return normalizeOpenAiCompatibleBaseUrl(text) === expected;
  } catch {
    return false;
  }
}

export function isOllamaCloudBaseUrl(url: string | undefined): boolean {
  return normalizesTo(OLLAMA_CLOUD_BASE_URL, url);
}

export function compatibleConnectionName(baseUrl: string | undefined, name: string): string {
  return isOllamaCloudBaseUrl(baseUrl) ? "Ollama Cloud" : name;
}

/** Whether the typed address still leads to the endpoint of a saved connection. */
export function savedCompatibleEndpointMatches(typed: string, saved: string | undefined): boolean {
  return normalizesTo(saved, typed);
}

/** Only Ollama Cloud always needs a key; other servers may be open. */
export function openAiCompatibleConnectReady(form: {
  baseUrl: string;
  modelId: string;
  apiKey?: string;
}): boolean {
  const hasKey = Boolean(form.apiKey?.trim()) || !isOllamaCloudBaseUrl(form.baseUrl);
  return form.baseUrl.trim() !== "" && form.modelId.trim() !== "" && hasKey;
}

export function openAiCompatibleProbeSuccessMessage(count?: number): string {
  if (!count) return "Server found. Enter a model name.";
  return count === 1 ? "Found 1 model." : `Found ${count} models.`;
}

interface CompatibleConnection {
  /** The connection's own model. */
  defaultModel?: string;
  /** Absent when the connection was never limited to some models. */
  enabledModelIds?: readonly string[];
}

export function selectCompatibleModelCredential<Connection extends CompatibleConnection>(
  preferred: Connection,
  candidates: readonly Connection[],
  modelId: string,
): Connection | undefined {
  const isEnabled = ({ enabledModelIds }: Connection) => enabledModelIds?.includes(modelId);
  if (preferred.defaultModel === modelId || isEnabled(preferred)) return preferred;
  return candidates.find(isEnabled) ?? (preferred.enabledModelIds ? undefined : preferred);
}
