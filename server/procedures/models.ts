/** Models: what is offered, connections to providers, and which model does which work. */
import { ORPCError } from "@orpc/server";
import { modelSupportsRole } from "@/contract/models/choices";
import type { ModelRole } from "@/contract/models/roles";
import type { InferenceRoutingPolicy } from "@/contract/models/routingPolicy";
import type { ProcedureReply } from "@/contract/procedures/types";
import { catalogOf, USUAL_MODEL } from "../models/catalog";
import {
  connect,
  connectionsOf,
  connectionWith,
  probe,
  shownConnection,
} from "../models/connections";
import { changeRole, forgetConnection, mainModel, roleSettings } from "../models/roles";
import {
  beginSignIn,
  cancelSignIn,
  finishSignIn,
  isSignedInAtProvider,
  submitCode,
} from "../models/signIns";
import { ownSettings, type SettingsScope } from "../world/ownSettings";
import { type Caller, type Handlers, OK } from "./caller";

type Connection = Parameters<typeof shownConnection>[0];

const shown = (caller: Caller, connection: Connection) =>
  shownConnection(connection, mainModel(caller).credentialId);

/** What was asked for together with a connection: that its model does the main work. */
function connected(
  caller: Caller,
  connection: Connection,
  { makeDefault, scope }: SettingsScope & { makeDefault?: boolean | undefined },
) {
  const { id: credentialId, provider, modelId } = connection;
  if (makeDefault && modelId) {
    changeRole(caller, "main", { scope }, { primary: { provider, modelId, credentialId } });
  }
  return shown(caller, connection);
}

function checkUser({ account }: Caller, expectedUserId: string | undefined) {
  if (expectedUserId === undefined || expectedUserId === account.id) return;
  throw new ORPCError("CONFLICT", { message: "You are signed in to another account." });
}

const roleView = (
  caller: Caller,
  role: ModelRole,
  scope: SettingsScope,
): ProcedureReply<"models/role"> => ({
  ...roleSettings(caller, role, scope),
  deploymentPrimary: USUAL_MODEL,
});

interface Policy {
  own: InferenceRoutingPolicy | null;
}

const policyOf = ownSettings<Policy>(() => ({ own: null }));

function policyView(
  caller: Caller,
  scope: "account" | "space",
): ProcedureReply<"models/inferencePolicy"> {
  const { own } = policyOf(caller, { scope });
  const ofAccount = policyOf(caller, {}).own;
  const source = own ? (scope === "space" ? "space" : "organization") : "operator";
  return { scope, source, own, effective: own ?? ofAccount ?? { routes: [] }, canManage: true };
}

export const modelProcedures: Handlers = {
  "models/list": (_, { space }) => catalogOf(space),
  "models/credentials": (_, caller) =>
    [...connectionsOf(caller.account).values()].map((connection) => shown(caller, connection)),
  "models/connect": async (input, caller) =>
    connected(caller, await connect(caller.account, input), input),
  "models/probeOpenAiCompatible": async (input, { account }) => ({
    models: await probe(account, input),
  }),
  "models/rename": ({ credentialId, label }, { account }) => {
    connectionWith(account, credentialId).label = label;
    return OK;
  },
  "models/disconnect": ({ credentialId = "" }, { account }) => {
    // Disconnecting twice is the same as once.
    connectionsOf(account).delete(credentialId);
    forgetConnection(account, credentialId);
    return OK;
  },

  "models/beginOAuth": beginSignIn,
  "models/submitOAuthCode": ({ loginId, code }) => {
    submitCode(loginId, code);
    return OK;
  },
  "models/completeOAuth": ({ loginId }) => ({
    status: isSignedInAtProvider(loginId) ? "ready" : "pending",
  }),
  "models/finishOAuth": ({ loginId }, caller) => {
    const { connection, begun } = finishSignIn(loginId, caller);
    return connected(caller, connection, begun);
  },
  "models/cancelOAuth": ({ loginId }) => {
    cancelSignIn(loginId);
    return OK;
  },

  "models/role": ({ role, expectedUserId, scope }, caller) => {
    checkUser(caller, expectedUserId);
    return roleView(caller, role, { scope });
  },
  "models/forRole": ({ role, expectedUserId }, caller) => {
    checkUser(caller, expectedUserId);
    return catalogOf(caller.space).filter((entry) => modelSupportsRole(entry, role));
  },
  "models/setRole": ({ role, expectedUserId, scope, ...update }, caller) => {
    checkUser(caller, expectedUserId);
    changeRole(caller, role, { scope }, update);
    return roleView(caller, role, { scope });
  },

  "models/inferencePolicy": ({ scope }, caller) => policyView(caller, scope),
  "models/setInferencePolicy": (input, caller) => {
    const { scope, residency: region, allowCrossBorder = false, routes = [], tiers, pins } = input;
    const residency = region ? { region, allowCrossBorder } : undefined;
    policyOf(caller, { scope }).own = { routes, tiers, pins, residency };
    return policyView(caller, scope);
  },
};
