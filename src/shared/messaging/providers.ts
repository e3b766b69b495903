/** What the messaging apps are called through which people reach their bots. */

const NAMES = new Map([
  ["sendblue", "iMessage"],
  ["slack", "Slack"],
  ["whatsapp", "WhatsApp"],
  ["telegram", "Telegram"],
  ["lark", "Feishu"],
]);

const OWN_TELEGRAM_BOT = "telegram-";

export function messagingProviderName(provider: string): string {
  if (provider.startsWith(OWN_TELEGRAM_BOT) && provider.length > OWN_TELEGRAM_BOT.length) {
    return `Telegram (${provider.slice(OWN_TELEGRAM_BOT.length)})`;
  }
  return NAMES.get(provider) ?? provider;
}

/** One line may carry several kinds of message. Then the kind says more than the line's name. */
export function messagingProviderLabel(provider: string, transport?: string): string {
  const isKind = transport === "iMessage" || transport === "SMS" || transport === "RCS";
  return provider === "sendblue" && isKind ? transport : messagingProviderName(provider);
}

export interface ConnectOption {
  provider: string;
  /** Slack can be installed for a whole workspace. Every other app is linked with a code. */
  method: "install" | "link";
}

export function messagingConnectOptions(
  providers: readonly string[],
  canInstallSlack: boolean,
): ConnectOption[] {
  const offered = new Set([...providers, ...(canInstallSlack ? ["slack"] : [])]);
  return [...offered].map((provider) => ({
    provider,
    method: provider === "slack" && canInstallSlack ? "install" : "link",
  }));
}
