/**
 * Whose settings a screen edits: the account's, or those of one space that has its own. The same
 * procedures serve both, so a screen writes `scope` into each input, and a space is named by the
 * request's context, whichever one is selected meanwhile.
 */
import { accountRpcQuery, rpcQuery } from "@/client/cache/queryCache";
import { type RpcOptions, rpc } from "@/client/rpc/rpc";
import { captureApiRequestContext } from "@/client/server/requestContext";
import type { RouteParam } from "@/ui/navigation/threadSpace";

export type SettingsTarget =
  { readonly scope: "account" } | { readonly scope: "space"; readonly spaceId: string };

export const ACCOUNT_SETTINGS: SettingsTarget = { scope: "account" };

/** Hold on to the result while the parameter is the same: everything derived from it stays, too. */
export const settingsTarget = (spaceId: RouteParam): SettingsTarget =>
  typeof spaceId === "string" && spaceId ? { scope: "space", spaceId } : ACCOUNT_SETTINGS;

/** The account's settings are the same in every space, and stay while another one is selected. */
export const settingsQuery =
  (target: SettingsTarget): typeof accountRpcQuery =>
  (procedure, input) =>
    target.scope === "account"
      ? accountRpcQuery(procedure, input)
      : rpcQuery(procedure, input, target.spaceId);

export type SettingsRpc = typeof rpc;

export function settingsRpc(target: SettingsTarget): SettingsRpc {
  if (target.scope === "account") return rpc;
  const ask = rpc as (procedure: string, input?: object, options?: RpcOptions) => unknown;
  const call = async (procedure: string, input?: object, options?: RpcOptions) => {
    const requestContext = await captureApiRequestContext(target.spaceId);
    return ask(procedure, input, { ...options, requestContext });
  };
  return call as SettingsRpc;
}
