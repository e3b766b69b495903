/** The ids that Cloudflare's two model providers need besides a key. */

export const CLOUDFLARE_AI_GATEWAY_PROVIDER_ID = "cloudflare-ai-gateway";
export const CLOUDFLARE_WORKERS_AI_PROVIDER_ID = "cloudflare-workers-ai";

export const CLOUDFLARE_AI_GATEWAY_CONFIG_MESSAGE =
  "Cloudflare AI Gateway needs an account ID and a gateway ID.";

interface GatewayIds {
  accountId?: string;
  gatewayId?: string;
}

export function isCloudflareAiGatewayProvider(provider: string): boolean {
  return provider === CLOUDFLARE_AI_GATEWAY_PROVIDER_ID;
}

export function isCloudflareModelProvider(provider: string): boolean {
  return isCloudflareAiGatewayProvider(provider) || provider === CLOUDFLARE_WORKERS_AI_PROVIDER_ID;
}

/** The ids become parts of an address, so nothing but plain characters may pass. */
export function cloudflareGatewayRoutingId(value: string | undefined): string | undefined {
  const id = value?.trim() ?? "";
  return /^[A-Za-z0-9_-]{1,64}$/.test(id) ? id : undefined;
}

export function cloudflareGatewayRouting(
  ids: GatewayIds,
): { accountId: string; gatewayId: string } | undefined {
  const accountId = cloudflareGatewayRoutingId(ids.accountId);
  const gatewayId = cloudflareGatewayRoutingId(ids.gatewayId);
  return accountId && gatewayId ? { accountId, gatewayId } : undefined;
}

/** What a connection to the provider is routed by; nothing while it is incomplete. */
export function cloudflareModelRouting({
  provider,
  ...ids
}: GatewayIds & { provider: string }): { accountId: string; gatewayId?: string } | undefined {
  if (isCloudflareAiGatewayProvider(provider)) return cloudflareGatewayRouting(ids);
  const accountId = cloudflareGatewayRoutingId(ids.accountId);
  return accountId && isCloudflareModelProvider(provider) ? { accountId } : undefined;
}

export function cloudflareModelConfigMessage(provider: string): string {
  return provider === CLOUDFLARE_WORKERS_AI_PROVIDER_ID
    ? "Cloudflare Workers AI needs an account ID."
    : CLOUDFLARE_AI_GATEWAY_CONFIG_MESSAGE;
}
