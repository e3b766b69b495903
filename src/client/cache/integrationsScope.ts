/**
 * Whose data a cache on this device holds: the server, the user and the space, as the server
 * confirmed them. The server is asked once for each session and selection.
 */
import type { ProcedureReply } from "@/contract/procedures/types";
import { t } from "@/i18n/translate";
import { rpc } from "../rpc/rpc";
import { currentApiBase } from "../server/apiBase";
import { selectedSpaceId } from "../server/selectedSpace";
import { currentSessionGeneration } from "../session/sessionGeneration";
import {
  loadVerifiedIntegrationsScope,
  saveVerifiedIntegrationsScope,
  type VerifiedScope,
} from "../session/verifiedScope";

export interface IntegrationsScope extends VerifiedScope {
  sessionGeneration: number;
}

type Circumstances = Pick<IntegrationsScope, "apiBase" | "sessionGeneration" | "selectionId">;

const circumstances = (): Circumstances => ({
  apiBase: currentApiBase(),
  sessionGeneration: currentSessionGeneration(),
  selectionId: selectedSpaceId(),
});

export function isIntegrationsScopeCurrent(scope: Circumstances): boolean {
  const now = circumstances();
  return (
    scope.apiBase === now.apiBase &&
    scope.sessionGeneration === now.sessionGeneration &&
    scope.selectionId === now.selectionId
  );
}

let lookup: { asked: Circumstances; account: Promise<ProcedureReply<"me">> } | undefined;

function currentAccount(): Promise<ProcedureReply<"me">> {
  if (lookup && isIntegrationsScopeCurrent(lookup.asked)) return lookup.account;
  const own = { asked: circumstances(), account: rpc("me") };
  lookup = own;
  own.account.catch(() => {
    if (lookup === own) lookup = undefined;
  });
  return own.account;
}

export async function integrationsCacheScope(): Promise<IntegrationsScope> {
  const asked = circumstances();
  const account = await currentAccount();
  const spaceId = asked.selectionId ?? account.spaceId;
  if (!isIntegrationsScopeCurrent(asked) || !account.userId || !spaceId) {
    throw new Error(t("Could not load integrations"));
  }
  const { apiBase, selectionId, sessionGeneration } = asked;
  const verified = { apiBase, userId: account.userId, spaceId, selectionId };
  void saveVerifiedIntegrationsScope(sessionGeneration, verified);
  return { ...verified, sessionGeneration };
}

/** The scope that was confirmed before, without asking the server. */
export async function persistedIntegrationsCacheScope(): Promise<IntegrationsScope | null> {
  const sessionGeneration = currentSessionGeneration();
  const verified = await loadVerifiedIntegrationsScope();
  const scope = verified && { ...verified, sessionGeneration };
  return scope && isIntegrationsScopeCurrent(scope) ? scope : null;
}
