/** The providers that can speak, what the user has connected, and the voice that is in force. */
import { useFocusEffect } from "expo-router";
import { useCallback, useState } from "react";
import { useSettingsTarget } from "@/capabilities/useSettingsTarget";
import { together, useLoaded } from "@/client/screen/useLoaded";
import type {
  VoiceCatalogEntry,
  VoiceCredential,
  VoiceInfo,
  VoiceStatus,
} from "@/contract/models/voice";
import type { ProcedureInput } from "@/contract/procedures/types";
import { useI18n } from "@/i18n/useI18n";

const NO_VOICES: VoiceInfo[] = [];

/** The provider whose form is shown: the user's pick, or else the one that speaks now. */
function pickProvider(
  { catalog, status }: { catalog: readonly VoiceCatalogEntry[]; status: VoiceStatus },
  picked: string | undefined,
): VoiceCatalogEntry | undefined {
  const entry = (wanted: string | null | undefined) => catalog.find(({ id }) => id === wanted);
  return entry(picked) ?? entry(status.provider) ?? catalog[0];
}

export function useVoiceProviders() {
  const { t } = useI18n();
  const { target, query, rpc } = useSettingsTarget();
  const { scope } = target;
  const [picked, pick] = useState<string>();
  // Whoever comes back sees the provider that speaks.
  useFocusEffect(useCallback(() => () => pick(undefined), []));
  const failure = t("Could not load voice settings");

  const catalog = useLoaded(query("voice/catalog"), failure);
  const credentials = useLoaded(query("voice/credentials", { scope }), failure);
  const status = useLoaded(query("voice/status", { scope }), failure);
  const records = { catalog, credentials, status };
  const { data } = together(records);
  const provider = data && pickProvider(data, picked);
  const credential = data?.credentials.find((each) => each.provider === provider?.id);
  const voices = useLoaded(
    {
      ...query("voice/voices", { scope, provider: credential?.provider ?? "" }),
      enabled: credential !== undefined,
    },
    failure,
  );
  const all = together(credential ? { ...records, voices } : records);

  /** Whichever provider speaks afterwards, the form stays. */
  const change = (id: string, send: () => Promise<unknown>) => {
    pick(id);
    return credentials.change(send);
  };
  const connect = (input: Omit<ProcedureInput<"voice/connect">, "scope">) =>
    change(input.provider, () => rpc("voice/connect", { ...input, scope }));
  const disconnect = (id: string) => change(id, () => rpc("voice/disconnect", { provider: id }));
  /** The provider speaks from now on, in this voice. One request changes both answers. */
  const setVoice = async (id: string, voiceId: string) => {
    const sent = status.save(
      (held) => ({ ...held, provider: id, voiceId }),
      () => rpc("voice/setVoice", { provider: id, voiceId, scope }),
    );
    const ofProvider = (each: VoiceCredential) =>
      each.provider === id ? { ...each, voiceId } : each;
    await Promise.all([
      sent,
      credentials.save(
        (held) => held.map(ofProvider),
        () => sent,
      ),
    ]);
  };
  const setSpeechModel = (id: string, speechModel: string) =>
    credentials.change(() => rpc("voice/setSpeechModel", { provider: id, speechModel, scope }));
  /** Shows the provider's form. One that has a voice speaks from now on. */
  const choose = async (id: string) => {
    const before = picked;
    pick(id);
    const voiceId = data?.credentials.find((each) => each.provider === id)?.voiceId;
    if (!voiceId || data?.status.provider === id) return;
    try {
      await setVoice(id, voiceId);
    } catch (error) {
      pick(before);
      throw error;
    }
  };
  return {
    target,
    data,
    loadError: all.error,
    reload: all.reload,
    provider,
    credential,
    /** Nothing until the voices are known. */
    voices: credential ? voices.data : NO_VOICES,
    choose,
    connect,
    disconnect,
    setVoice,
    setSpeechModel,
  };
}
