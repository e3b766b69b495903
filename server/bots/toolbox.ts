import { isAvailableIn, toolsOf } from "../world/tools";
import type { Scene } from "./scene";

/** Wants to use the tool server that its user has added last. */
export async function askForTools({ run, account, space }: Scene) {
  const added = toolsOf(account).servers.findLast(({ record }) => isAvailableIn(space, record));
  if (!added) return run.say("You have no tool server yet. Add one, and ask me again.");
  const { id: serverId, name, transport, endpoint } = added.record;
  const server = { name, serverId, transport, endpoint, needsOAuth: false };
  return run.post([{ kind: "mcp_approval", ...server, status: "pending" }]);
}
