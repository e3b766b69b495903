/** Credentials for bots. Only `vault/reveal` gives a value back, to whoever has proved who they are. */
import { ORPCError } from "@orpc/server";
import { IDENTITY_CONFIRMATION_REQUIRED } from "@/contract/account/identityConfirmation";
import type { ProcedureReply } from "@/contract/procedures/types";
import { decodeLoginSecret } from "@/contract/secrets/websiteLogin";
import { confirmedIdentity } from "../auth/confirmedIdentity";
import { ownSettings } from "../world/ownSettings";
import { now } from "../world/records";
import { type Handlers, OK } from "./caller";

type Entry = ProcedureReply<"vault/list">[number];
interface Credential {
  entry: Entry;
  value: string;
}

/** By name. A space that keeps its own sees nothing of the account's. */
export const vaultOf = ownSettings(() => new Map<string, Credential>());

export function keepCredential(
  vault: Map<string, Credential>,
  entry: Omit<Entry, "createdAt" | "updatedAt">,
  value: string,
): Entry {
  const createdAt = vault.get(entry.name)?.entry.createdAt ?? now();
  const stored = { ...entry, createdAt, updatedAt: now() };
  vault.set(entry.name, { entry: stored, value });
  return stored;
}

export const vaultProcedures: Handlers = {
  "vault/list": (input, caller) =>
    [...vaultOf(caller, input ?? {}).values()].map(({ entry }) => entry),
  "vault/put": ({ destination: { name, origin = "", auth }, value, ...scope }, caller) =>
    keepCredential(vaultOf(caller, scope), { name, origin, auth }, value),
  "vault/reveal": ({ name, ...scope }, caller) => {
    if (!confirmedIdentity.has(caller.sessionId)) {
      throw new ORPCError(IDENTITY_CONFIRMATION_REQUIRED, { status: 403 });
    }
    const credential = vaultOf(caller, scope).get(name);
    if (!credential?.entry.auth) throw new ORPCError("NOT_FOUND");
    const { entry, value } = credential;
    return entry.auth?.type === "login" ? decodeLoginSecret(value) : { value };
  },
  "vault/remove": ({ name, ...scope }, caller) => {
    vaultOf(caller, scope).delete(name);
    return OK;
  },
};
