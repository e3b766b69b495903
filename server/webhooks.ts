/**
 * Programs of the user's own call a bot here: whoever knows its secret starts those of its routines
 * that wait for a webhook.
 */
import { randomBytes } from "node:crypto";
import type { IncomingMessage, ServerResponse } from "node:http";
import { hasValidBearerToken } from "@/shared/service/bearer";
import { startRoutine } from "./bots/routineRuns";
import type { Account } from "./world/Account";
import type { Space } from "./world/Space";

export const WEBHOOK_PATH = "/api/webhooks/";

interface Webhook {
  account: Account;
  space: Space;
  secret: string;
}

/** By bot. */
const webhooks = new Map<string, Webhook>();

/** The bot's former secret is worth nothing from now on. */
export function issueWebhook(account: Account, space: Space, botId: string) {
  const secret = randomBytes(24).toString("base64url");
  webhooks.set(botId, { account, space, secret });
  return { secret, path: WEBHOOK_PATH + botId };
}

export function answerWebhook(path: string, request: IncomingMessage, response: ServerResponse) {
  const botId = path.slice(WEBHOOK_PATH.length);
  const webhook = webhooks.get(botId);
  if (!hasValidBearerToken(request.headers.authorization, webhook?.secret ?? "") || !webhook) {
    return void response.writeHead(401).end();
  }
  for (const routine of webhook.space.routines.values()) {
    const isMeant = routine.botId === botId && routine.active && routine.webhookEnabled;
    if (isMeant) startRoutine(webhook, routine, "webhook");
  }
  response.writeHead(202).end();
}
