/** Limits of model connections, how forms read them, and ids that name models and providers. */

export const DEFAULT_MODEL_MAX_TOKENS = 4096;
export const MAX_MODEL_MAX_TOKENS = 2 ** 17;
export const DEFAULT_MODEL_CONTEXT_WINDOW = 2 ** 18;
export const MAX_MODEL_CONTEXT_WINDOW = 2 ** 31 - 1;
export const MAX_IMAGES_PER_PROMPT = 1000;
export const MAX_ENABLED_MODEL_IDS = 500;
export const MAX_MODEL_CONNECTION_LABEL = 80;
export const MAX_MODEL_BACKUPS = 10;

/** Stands for any server that speaks this API, and so for many connections at once. */
export const OPENAI_COMPATIBLE_PROVIDER_ID = "openai-compatible";

export function parseModelMaxTokens(text: string): number | undefined {
  return wholeNumber(text, MAX_MODEL_MAX_TOKENS);
}

export function parseModelContextWindow(text: string): number | undefined {
  return wholeNumber(text, MAX_MODEL_CONTEXT_WINDOW);
}

export function parseModelMaxImagesPerPrompt(
  text: string,
  supportsImages = true,
): number | undefined {
  return supportsImages ? wholeNumber(text, MAX_IMAGES_PER_PROMPT) : undefined;
}

function wholeNumber(text: string, max: number): number | undefined {
  const value = Number(text);
  return Number.isInteger(value) && value >= 1 && value <= max ? value : undefined;
}

/** Some stored ids are the names of missing values, written out as text. */
export function usableModelId(value: unknown): string | null {
  const id = typeof value === "string" ? value.trim() : "";
  return id === "" || id === "null" || id === "undefined" ? null : id;
}

/** The context window holds the question as well as the answer. */
export function modelOutputLeavesInputRoom(
  maxTokens: number | null | undefined,
  contextWindow: number | undefined,
): boolean {
  return typeof maxTokens !== "number" || contextWindow === undefined || maxTokens < contextWindow;
}

/** One provider has two ids. Compare providers by this one. */
export function canonicalPiProviderId(provider: string): string {
  return provider === "azure-openai-responses" ? "azure" : provider;
}

/** Every id under which records of the provider may be stored. */
export function storedPiProviderIds(provider: string): string[] {
  return canonicalPiProviderId(provider) === "azure"
    ? ["azure", "azure-openai-responses"]
    : [provider];
}
