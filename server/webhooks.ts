/**
 * Programs of the user's own call a bot here: whoever knows its secret starts those of its routines
 * that wait for a webhook.
 */
import type { IncomingMessage, ServerResponse } from "node:http";
import { hasValidBearerToken } from "@/shared/service/bearer";
import { startRoutine } from "./bots/routineRuns";
import { WEBHOOK_PATH, webhookOf } from "./world/webhooks";

export function answerWebhook(path: string, request: IncomingMessage, response: ServerResponse) {
  const botId = path.slice(WEBHOOK_PATH.length);
  const webhook = webhookOf(botId);
  if (!hasValidBearerToken(request.headers.authorization, webhook?.secret ?? "") || !webhook) {
    return void response.writeHead(401).end();
  }
  for (const routine of webhook.space.routines.values()) {
    const isMeant = routine.botId === botId && routine.active && routine.webhookEnabled;
    if (isMeant) startRoutine(webhook, routine, "webhook");
  }
  response.writeHead(202).end();
}
