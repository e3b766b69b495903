/** The connections of an account to model providers. What is secret in them is never given back. */
import { ORPCError } from "@orpc/server";
import { normalizeOpenAiCompatibleBaseUrl } from "@/contract/models/compatibleEndpoint";
import { assertHeaderSafeApiKey } from "@/contract/models/connectInput";
import { OPENAI_COMPATIBLE_PROVIDER_ID } from "@/contract/models/limits";
import type { ModelCredential } from "@/contract/models/records";
import type { ProcedureReply, ReceivedInput } from "@/contract/procedures/types";
import type { Account } from "../world/Account";
import { newId } from "../world/records";
import { keyRejected, MODEL_KEY, modelsOf } from "./modelServer";

interface Stored extends Omit<ModelCredential, "hasKey" | "headerNames" | "isDefault"> {
  apiKey?: string | undefined;
  headers?: Record<string, string> | undefined;
}

const held = new WeakMap<Account, Map<string, Stored>>();

export function connectionsOf(account: Account): Map<string, Stored> {
  const connections = held.get(account) ?? new Map<string, Stored>();
  held.set(account, connections);
  return connections;
}

export function shownConnection(
  { apiKey, headers, ...connection }: Stored,
  defaultId: string | undefined,
): ProcedureReply<"models/connect"> {
  return {
    ...connection,
    hasKey: apiKey !== undefined,
    headerNames: Object.keys(headers ?? {}),
    isDefault: connection.id === defaultId,
  };
}

export function connectionWith(account: Account, id: string): Stored {
  const connection = connectionsOf(account).get(id);
  if (!connection) throw new ORPCError("NOT_FOUND", { message: "Connection not found" });
  return connection;
}

export function store(account: Account, connection: Omit<Stored, "id"> & { id?: string }): Stored {
  const stored = { ...connection, id: connection.id ?? newId() };
  connectionsOf(account).set(stored.id, stored);
  return stored;
}

export async function connect(
  account: Account,
  input: ReceivedInput<"models/connect">,
): Promise<Stored> {
  const { apiKey, headers, credentialId, makeDefault, scope, preset, ...settings } = input;
  const before = credentialId ? connectionWith(account, credentialId) : undefined;
  refusing(() => assertHeaderSafeApiKey(apiKey));
  const given = Object.fromEntries(
    Object.entries(settings).filter(([, value]) => value !== undefined),
  );
  const record = {
    label: input.provider,
    ...before,
    ...given,
    provider: input.provider,
    maxTokens: input.maxTokens ?? undefined,
    maxImagesPerPrompt: input.maxImagesPerPrompt ?? undefined,
  };
  if (input.provider !== OPENAI_COMPATIBLE_PROVIDER_ID) {
    if (apiKey ? apiKey !== MODEL_KEY : !before) throw keyRejected();
    const kind = apiKey ? { apiKey, authKind: "api_key" as const, reconnectRequired: false } : {};
    return store(account, { ...record, ...kind });
  }
  const server = ownServer(input, before);
  // A server that is switched off can be saved, one that refuses the key can't.
  await modelsOf(server).catch((error) => {
    if (error.message === keyRejected().message) throw error;
  });
  const modelId = input.modelId ?? "";
  const enabledModelIds = [...new Set([modelId, ...(input.enabledModelIds ?? [])])];
  return store(account, {
    ...record,
    ...server,
    enabledModelIds,
    authKind: "openai_compatible",
  });
}

export const probe = (account: Account, input: ReceivedInput<"models/probeOpenAiCompatible">) => {
  const { credentialId } = input;
  return modelsOf(
    ownServer(input, credentialId ? connectionWith(account, credentialId) : undefined),
  );
};

/** A stored key, and stored headers, go only to the address for which they were stored. */
function ownServer(
  input: Pick<ReceivedInput<"models/connect">, "baseUrl" | "apiKey" | "headers">,
  before: Stored | undefined,
) {
  const baseUrl = refusing(() => normalizeOpenAiCompatibleBaseUrl(input.baseUrl ?? ""));
  const known = before?.baseUrl === baseUrl ? before : undefined;
  return {
    baseUrl,
    apiKey: input.apiKey?.trim() || known?.apiKey,
    headers: input.headers ?? known?.headers,
  };
}

function refusing<T>(check: () => T): T {
  try {
    return check();
  } catch (error) {
    throw new ORPCError("BAD_REQUEST", { message: (error as Error).message });
  }
}
