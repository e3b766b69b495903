/**
 * A small model server for people to connect: `/v1` asks for a key, `/open/v1` for none. The key
 * also opens every provider of the catalogue.
 */
import type { ServerResponse } from "node:http";
import { ORPCError } from "@orpc/server";
import { MODEL_KEY_REJECTED_ERROR } from "@/contract/models/connectInput";

export const MODEL_KEY = "tuvi-model-key";

const MODELS: Record<string, readonly string[]> = {
  "/v1/models": ["pocket-1", "pocket-2", "pocket-3"],
  "/open/v1/models": ["garden-small", "garden-large"],
};

export const isModelServerPath = (pathname: string) => pathname in MODELS;

export function answerModels(
  pathname: string,
  authorization: string | undefined,
  response: ServerResponse,
) {
  const isAllowed = pathname !== "/v1/models" || authorization === `Bearer ${MODEL_KEY}`;
  response.writeHead(isAllowed ? 200 : 401, { "content-type": "application/json" });
  const data = (MODELS[pathname] ?? []).map((id) => ({ id, object: "model" }));
  response.end(JSON.stringify(isAllowed ? { object: "list", data } : { error: "Wrong key" }));
}

export const keyRejected = () =>
  new ORPCError("BAD_REQUEST", { message: MODEL_KEY_REJECTED_ERROR });

interface Asked {
  /** Normalised. */
  baseUrl: string;
  apiKey: string | undefined;
  headers: Record<string, string> | undefined;
}

/** Asks any server for its models, as it would be asked for answers later on. */
export async function modelsOf({ baseUrl, apiKey, headers }: Asked): Promise<string[]> {
  const reply = await fetch(`${baseUrl}/models`, {
    headers: { ...headers, ...(apiKey && { authorization: `Bearer ${apiKey}` }) },
    signal: AbortSignal.timeout(5_000),
  }).catch(() => undefined);
  if (reply?.status === 401 || reply?.status === 403) throw keyRejected();
  const answer = reply?.ok ? await reply.json().catch(() => undefined) : undefined;
  if (!Array.isArray(answer?.data)) {
    throw new ORPCError("BAD_REQUEST", { message: "Could not reach this model server" });
  }
  return answer.data.map(({ id }: { id: unknown }) => String(id));
}
