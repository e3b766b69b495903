/** What the user types about a voice provider, and what is sent of it. */

import { OPENAI_COMPATIBLE_PROVIDER_ID } from "@/contract/models/limits";
import type { VoiceCatalogEntry, VoiceCredential } from "@/contract/models/voice";
import type { ProcedureInput } from "@/contract/procedures/types";

export interface ProviderFields {
  apiKey: string;
  /** Address and models of a speech server of the user's own. */
  baseUrl: string;
  ttsModel: string;
  sttModel: string;
  speechModel: string;
}

export const SPEECH_MODEL_PROVIDER_ID = "fish-audio";
const SHORTEST_KEY = 8;

/** The server never gives a key back. */
export const storedFields = (credential: VoiceCredential | undefined): ProviderFields => ({
  apiKey: "",
  baseUrl: credential?.endpoint ?? "",
  ttsModel: credential?.ttsModel ?? "",
  sttModel: credential?.sttModel ?? "",
  speechModel: credential?.speechModel ?? "",
});

type Provider = Pick<VoiceCatalogEntry, "id" | "keyless">;

export function canConnect({ id, keyless }: Provider, { apiKey, baseUrl }: ProviderFields) {
  if (keyless) return true;
  if (id === OPENAI_COMPATIBLE_PROVIDER_ID) return baseUrl.trim() !== "";
  return apiKey.trim().length >= SHORTEST_KEY;
}

export function connectInput(
  { id: provider }: Provider,
  fields: ProviderFields,
  voiceId: string | undefined,
): Omit<ProcedureInput<"voice/connect">, "scope"> {
  const { apiKey, baseUrl, ttsModel, sttModel, speechModel } = fields;
  const given = (name: string, text = "") => (text.trim() ? { [name]: text.trim() } : {});
  return {
    provider,
    apiKey: apiKey.trim(),
    ...given("voiceId", voiceId),
    ...(provider === SPEECH_MODEL_PROVIDER_ID && { speechModel: speechModel.trim() }),
    ...(provider === OPENAI_COMPATIBLE_PROVIDER_ID && {
      baseUrl: baseUrl.trim(),
      ...given("ttsModel", ttsModel),
      ...given("sttModel", sttModel),
    }),
  };
}
