/** Outside apps. They are connected on a page of their own, with one button. */
import { ORPCError } from "@orpc/server";
import { connectedAppBlocks, matchesAppConnection } from "@/shared/apps/appConnectBlocks";
import { BotRun } from "../bots/BotRun";
import { APPS, toolsOf } from "../demo/appCatalog";
import { consentPage } from "../dev/consentPages";
import { addConnection, appsIn, connectionsOf } from "../world/connections";
import type { Block } from "../world/records";
import type { Space } from "../world/Space";
import { type Handlers, OK } from "./caller";

function connectionOf(space: Space, id: string) {
  const connection = connectionsOf(space).find((each) => each.id === id);
  if (connection && connection.status !== "revoked") return connection;
  throw new ORPCError("NOT_FOUND", { message: "Connection not found" });
}

export const connectionProcedures: Handlers = {
  "connections/list": (_, { space }) => connectionsOf(space),
  "connections/catalog": ({ query = "", connectorId }, { space }) =>
    appsIn(space).filter(
      (app) =>
        (!connectorId || app.connectorId === connectorId) &&
        app.name.toLowerCase().includes(query.trim().toLowerCase()),
    ),
  "connections/begin": ({ connectorId, provider, displayName }, { space, origin }) => {
    const app = APPS.find((each) => each.connectorId === connectorId && each.slug === provider);
    if (!app) throw new ORPCError("NOT_FOUND", { message: "App not found" });
    const status = app.noAuth ? "connected" : "pending";
    const connection = addConnection(space, { connectorId, provider, displayName, status });
    const page = {
      title: `Let Tuvi use your ${app.name} account?`,
      button: "Allow",
      onConfirm: () => {
        if (connection.status === "pending") connection.status = "connected";
      },
    };
    const authorizationUrl = app.noAuth ? null : consentPage(origin, page);
    return { connectionId: connection.id, authorizationUrl };
  },
  "connections/complete": ({ connectionId }, { space }) => connectionOf(space, connectionId),
  "connections/rename": ({ connectionId, displayName }, { space }) =>
    Object.assign(connectionOf(space, connectionId), { displayName }),
  "connections/revoke": ({ connectionId }, { space }) => {
    connectionOf(space, connectionId).status = "revoked";
    return OK;
  },
  "onboarding/appConnected": ({ botId, connectorId, provider }, { account, space }) => {
    const thread = space.thread({ botId });
    const asked = thread?.messages.findLast(({ blocks }) =>
      blocks.some(
        (block) =>
          matchesAppConnection(block, connectorId, provider) &&
          block.kind === "app_connect" &&
          block.status === "pending",
      ),
    );
    if (!thread || !asked) return OK;
    thread.update(asked.id, (message) => ({
      ...message,
      blocks: connectedAppBlocks(message.blocks, connectorId, provider) as Block[],
    }));
    const run = new BotRun({ thread, botId, userId: account.id, trigger: "user" });
    void run.play(() => run.say("Thank you. I can read them now."));
    return OK;
  },
  "connections/tools": ({ provider }) => toolsOf(provider),
};
