/** The credentials that an account keeps for its bots. A space may keep its own. */
import type { ProcedureReply } from "@/contract/procedures/types";
import { ownSettings, type Place, scopeInForce } from "./ownSettings";
import { now } from "./records";

type Entry = ProcedureReply<"vault/list">[number];
interface Credential {
  entry: Entry;
  value: string;
}

/** The credentials by name. A space that keeps its own sees nothing of the account's. */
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

/** What a bot finds when it works in this space. */
export const credentialNames = (place: Place) => [
  ...vaultOf(place, scopeInForce(place, "credentials")).keys(),
];
