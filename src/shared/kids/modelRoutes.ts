/** Which model endpoints may serve a child. */
import { KESTAL_INFERENCE_BASE_URL } from "@/contract/models/hostedInference";

export const CHILD_PROVIDER_KESTAL = "kestal";
/** Needs the parent's consent. */
export const CHILD_PROVIDER_DEEPSEEK = "deepseek";
/** An endpoint that whoever runs the server runs or chose. */
export const CHILD_PROVIDER_OPERATOR = "operator";

export const CHILD_TRAFFIC_PROVIDERS = [
  CHILD_PROVIDER_KESTAL,
  CHILD_PROVIDER_DEEPSEEK,
  CHILD_PROVIDER_OPERATOR,
] as const;
export type ChildProvider = (typeof CHILD_TRAFFIC_PROVIDERS)[number];

const KESTAL_HOST = new URL(KESTAL_INFERENCE_BASE_URL).hostname;
const DEEPSEEK_DOMAIN = "deepseek.com";
const FORBIDDEN_DOMAINS = ["openrouter.ai", "anthropic.com"];

const isWithin = (host: string, domain: string) => host === domain || host.endsWith(`.${domain}`);

export function childProviderForBaseUrl(baseUrl: string | undefined): ChildProvider | null {
  if (baseUrl === undefined || !URL.canParse(baseUrl)) return null;
  const url = new URL(baseUrl);
  // A dot at the end names the same host.
  const host = url.hostname.toLowerCase().replace(/\.$/, "");
  if (FORBIDDEN_DOMAINS.some((domain) => isWithin(host, domain))) return null;
  // Only a name without dots is that of a service on the server's own network.
  const isInternal = !/[.:]/.test(host);
  if (url.protocol !== "https:" && !(url.protocol === "http:" && isInternal)) return null;
  if (host === KESTAL_HOST) return CHILD_PROVIDER_KESTAL;
  const [firstLabel = ""] = host.split(".", 1);
  const isDeepseek = isWithin(host, DEEPSEEK_DOMAIN) || firstLabel.includes("deepseek");
  return isDeepseek ? CHILD_PROVIDER_DEEPSEEK : CHILD_PROVIDER_OPERATOR;
}

export function isChildProviderAllowed(
  provider: string,
  allowed: readonly string[] = CHILD_TRAFFIC_PROVIDERS,
): boolean {
  return provider !== "" && allowed.includes(provider);
}

/** Leaves the routes that are cleared for minors and that the parent has agreed to. */
export function childRouteChain<Route extends { baseUrl?: string; allowsMinors?: boolean }>(
  routes: readonly Route[],
  { deepseekConsent }: { deepseekConsent: boolean },
): Route[] {
  return routes.filter(({ baseUrl, allowsMinors }) => {
    const provider = childProviderForBaseUrl(baseUrl);
    if (allowsMinors !== true || provider === null) return false;
    return provider !== CHILD_PROVIDER_DEEPSEEK || deepseekConsent;
  });
}
