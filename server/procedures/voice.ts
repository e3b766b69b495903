/** Providers that speak and listen. They all have the same voices: this server's own. */
import { ORPCError } from "@orpc/server";
import type { VoiceCatalogEntry, VoiceCredential } from "@/contract/models/voice";
import type { ProcedureReply } from "@/contract/procedures/types";
import { toUtterances } from "@/shared/voice/utterances";
import { VOICES } from "../voice/voices";
import { ownSettings, type Place, type SettingsScope, scopeInForce } from "../world/ownSettings";
import { newId } from "../world/records";
import { type Handlers, OK } from "./caller";

const KEYLESS = {
  id: "parrot",
  name: "Parrot Speech",
  description: "Speaks and listens on this server.",
  transcribe: true,
  keyless: true,
};
const CATALOG: readonly VoiceCatalogEntry[] = [
  KEYLESS,
  {
    id: "openai-compatible",
    name: "Self-hosted",
    description: "A speech server of your own.",
    transcribe: true,
  },
  { id: "fish-audio", name: "Fish Audio", description: "Speaks only.", transcribe: false },
];

interface VoiceSettings {
  provider: string;
  credentials: Map<string, VoiceCredential>;
}

const credential = (provider: string, given: Partial<VoiceCredential> = {}): VoiceCredential => ({
  id: newId(),
  provider,
  hasKey: false,
  isDefault: true,
  speechModel: "",
  transcribe: CATALOG.some(({ id, transcribe }) => id === provider && transcribe),
  voiceId: VOICES[0].id,
  ...given,
});

const settingsOf = ownSettings<VoiceSettings>(() => ({
  provider: KEYLESS.id,
  credentials: new Map([[KEYLESS.id, credential(KEYLESS.id)]]),
}));

function statusOf({ provider, credentials }: VoiceSettings): ProcedureReply<"voice/status"> {
  const own = credentials.get(provider);
  return {
    configured: own !== undefined,
    ready: own !== undefined,
    transcribe: own?.transcribe ?? false,
    provider: own ? provider : null,
    voiceId: own?.voiceId ?? "",
  };
}

/** The voice that counts for whoever speaks in a space. */
export const voiceInForce = (place: Place, input: SettingsScope = {}) =>
  statusOf(settingsOf(place, input.scope ? input : scopeInForce(place, "voice")));

function connected(settings: VoiceSettings, provider: string): VoiceCredential {
  const own = settings.credentials.get(provider);
  if (!own) throw new ORPCError("NOT_FOUND", { message: "Voice provider not connected" });
  return own;
}

export const voiceProcedures: Handlers = {
  "voice/catalog": () => [...CATALOG],
  "voice/status": (input, caller) => voiceInForce(caller, input),
  "voice/credentials": (input, caller) => {
    const { provider, credentials } = settingsOf(caller, input ?? {});
    return [...credentials.values()].map((own) => ({
      ...own,
      isDefault: own.provider === provider,
    }));
  },
  "voice/connect": ({ provider, scope, apiKey, baseUrl, ...given }, caller) => {
    // One that begins so stands for every key that a provider refuses.
    if (apiKey?.startsWith("rejected")) throw new ORPCError("VOICE_KEY_REJECTED", { status: 400 });
    const settings = settingsOf(caller, { scope });
    const before = settings.credentials.get(provider);
    const named = Object.fromEntries(Object.entries(given).filter(([, value]) => value));
    const hasKey = Boolean(apiKey) || before?.hasKey === true;
    const own = credential(provider, { ...before, ...named, hasKey, endpoint: baseUrl ?? "" });
    settings.credentials.set(provider, own);
    settings.provider = provider;
    return own;
  },
  "voice/disconnect": ({ provider }, caller) => {
    const settings = settingsOf(caller, {});
    settings.credentials.delete(provider);
    if (settings.provider === provider)
      settings.provider = [...settings.credentials.keys()][0] ?? "";
    return OK;
  },
  "voice/setVoice": ({ voiceId, provider, scope }, caller) => {
    const settings = settingsOf(caller, { scope });
    settings.provider = provider ?? settings.provider;
    connected(settings, settings.provider).voiceId = voiceId;
    return statusOf(settings);
  },
  "voice/setSpeechModel": ({ provider, speechModel, scope }, caller) =>
    Object.assign(connected(settingsOf(caller, { scope }), provider), { speechModel }),
  "voice/voices": () => VOICES.map(({ id, label }) => ({ id, label })),
  "voice/prepare": ({ text, scope }, caller) => {
    const { ready } = voiceInForce(caller, { scope });
    return { ready, utterances: ready ? toUtterances(text) : [] };
  },
};
