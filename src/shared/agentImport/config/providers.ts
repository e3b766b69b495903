/** The model providers whose keys an import can bring along. */

/** By environment variable. */
export const AGENT_IMPORT_PROVIDER_KEYS: ReadonlyMap<string, string> = new Map([
  ["OPENROUTER_API_KEY", "openrouter"],
  ["ANTHROPIC_API_KEY", "anthropic"],
  ["OPENAI_API_KEY", "openai"],
  ["GEMINI_API_KEY", "google"],
  ["GOOGLE_API_KEY", "google"],
  ["DEEPSEEK_API_KEY", "deepseek"],
  ["XAI_API_KEY", "xai"],
  ["MINIMAX_API_KEY", "minimax"],
  ["KIMI_API_KEY", "kimi-coding"],
  ["MOONSHOT_API_KEY", "moonshotai"],
  ["MISTRAL_API_KEY", "mistral"],
  ["GROQ_API_KEY", "groq"],
]);

const KNOWN_PROVIDERS = new Set(AGENT_IMPORT_PROVIDER_KEYS.values());

const ALIASES = new Map([
  ["gemini", "google"],
  ["google-gemini", "google"],
  ["claude", "anthropic"],
  ["x-ai", "xai"],
  ["grok", "xai"],
  ["kimi", "kimi-coding"],
  ["moonshot", "moonshotai"],
  ["z-ai", "zai"],
  ["zhipu", "zai"],
]);

export function normalizeImportProvider(name: string): string {
  const provider = name.trim().toLowerCase();
  return ALIASES.get(provider) ?? provider;
}

export const isKnownProvider = (name: unknown): boolean =>
  typeof name === "string" && KNOWN_PROVIDERS.has(normalizeImportProvider(name));

/** Of the given variables, those that hold a provider's key, and the addresses that go with them. */
export function providerKeyVars(names: Iterable<string>): Set<string> {
  const all = new Set(names);
  const keys = [...all].filter((name) => AGENT_IMPORT_PROVIDER_KEYS.has(name));
  const wanted = new Set(keys.flatMap((name) => [name, name.replace(/_API_KEY$/, "_BASE_URL")]));
  return new Set([...all].filter((name) => wanted.has(name)));
}
