/** The secrets with which programs of the user's own call a bot. */
import { randomBytes } from "node:crypto";
import type { Account } from "./Account";
import type { Space } from "./Space";

export const WEBHOOK_PATH = "/api/webhooks/";

interface Webhook {
  account: Account;
  space: Space;
  secret: string;
}

/** By bot. */
const webhooks = new Map<string, Webhook>();

export const webhookOf = (botId: string) => webhooks.get(botId);

let serverAddress = "";
export const announceWebhooksAt = (address: string) => {
  serverAddress = address;
};

/** The bot's former secret is worth nothing from now on. */
export function issueWebhook(account: Account, space: Space, botId: string) {
  const secret = randomBytes(24).toString("base64url");
  webhooks.set(botId, { account, space, secret });
  return { secret, path: WEBHOOK_PATH + botId };
}

/** What somebody types to call the bot. */
export function webhookCommand(account: Account, space: Space, botId: string): string {
  const { secret, path } = issueWebhook(account, space, botId);
  return `curl -X POST -H "authorization: Bearer ${secret}" ${serverAddress}${path}`;
}
