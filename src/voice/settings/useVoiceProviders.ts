/** The providers that can speak, what the user has connected, and the voice that is in force. */
import { useFocusEffect } from "expo-router";
import { useCallback, useState } from "react";
import type { SettingsTarget } from "@/capabilities/settingsTarget";
import { useSettingsTarget } from "@/capabilities/useSettingsTarget";
import {
  accountRpcQuery,
  fetchFresh,
  type QueryDescription,
  queryClient,
  rpcQuery,
} from "@/client/cache/queryCache";
import { useLoaded } from "@/client/useLoaded";
import type {
  VoiceCatalogEntry,
  VoiceCredential,
  VoiceInfo,
  VoiceStatus,
} from "@/contract/models/voice";
import type { ProcedureInput } from "@/contract/procedures/types";
import { useI18n } from "@/i18n/useI18n";

export interface VoiceProviders {
  catalog: readonly VoiceCatalogEntry[];
  credentials: readonly VoiceCredential[];
  status: VoiceStatus;
}

const NO_VOICES: VoiceInfo[] = [];

/** The one whose form is shown: the user's pick, or else the one that speaks now. */
export function pickProvider(
  { catalog, status }: VoiceProviders,
  picked: string | undefined,
): VoiceCatalogEntry | undefined {
  const entry = (wanted: string | null | undefined) => catalog.find(({ id }) => id === wanted);
  return entry(picked) ?? entry(status.provider) ?? catalog[0];
}

/** The account's settings are the same in every space, and stay while another one is selected. */
function voiceReads(target: SettingsTarget) {
  const query: typeof accountRpcQuery = (procedure, input) =>
    target.scope === "account"
      ? accountRpcQuery(procedure, input)
      : rpcQuery(procedure, input, target.spaceId);
  const { scope } = target;
  return {
    catalog: query("voice/catalog"),
    credentials: query("voice/credentials", { scope }),
    status: query("voice/status", { scope }),
    voicesOf: (provider: string) => query("voice/voices", { scope, provider }),
  };
}

const cached = <T>({ queryKey }: QueryDescription<T>) => queryClient.getQueryData<T>(queryKey);

/** What an earlier visit has left, to be shown while the server is asked again. */
function cachedVoiceSnapshot(target: SettingsTarget): VoiceProviders | undefined {
  const reads = voiceReads(target);
  const catalog = cached(reads.catalog);
  const credentials = cached(reads.credentials);
  const status = cached(reads.status);
  return catalog && credentials && status && { catalog, credentials, status };
}

export function useVoiceProviders() {
  const { t } = useI18n();
  const { target, rpc } = useSettingsTarget();
  const { scope } = target;
  const [remembered] = useState(() => cachedVoiceSnapshot(target));
  const [picked, pick] = useState<string>();
  // Whoever comes back sees the provider that speaks.
  useFocusEffect(useCallback(() => () => pick(undefined), []));
  const failure = t("Could not load voice settings");
  const subject = JSON.stringify(target);

  const loaded = useLoaded(
    async (): Promise<VoiceProviders> => {
      const reads = voiceReads(target);
      const [catalog, credentials, status] = await Promise.all([
        fetchFresh(queryClient, reads.catalog),
        fetchFresh(queryClient, reads.credentials),
        fetchFresh(queryClient, reads.status),
      ]);
      return { catalog, credentials, status };
    },
    failure,
    subject,
  );
  const data = loaded.data ?? remembered;
  const provider = data && pickProvider(data, picked);
  const credential = data?.credentials.find((each) => each.provider === provider?.id);

  const connected = credential?.provider;
  const voicesRead = connected ? voiceReads(target).voicesOf(connected) : undefined;
  const voices = useLoaded(
    async () => (voicesRead ? fetchFresh(queryClient, voicesRead) : NO_VOICES),
    failure,
    `${subject} ${connected}`,
  );

  const connect = (input: Omit<ProcedureInput<"voice/connect">, "scope">) =>
    loaded.change(() => rpc("voice/connect", { ...input, scope }));
  const disconnect = (id: string) => loaded.change(() => rpc("voice/disconnect", { provider: id }));
  /** The provider speaks from now on, in this voice. */
  const setVoice = async (id: string, voiceId: string) => {
    if (!data) return;
    const credentials = data.credentials.map((each) =>
      each.provider === id ? { ...each, voiceId } : each,
    );
    const status = { ...data.status, provider: id, voiceId };
    const send = () => rpc("voice/setVoice", { provider: id, voiceId, scope });
    await loaded.change(send, { ...data, credentials, status });
  };
  const setSpeechModel = (id: string, speechModel: string) =>
    loaded.change(() => rpc("voice/setSpeechModel", { provider: id, speechModel, scope }));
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
    loadError: loaded.error ?? voices.error,
    reload: loaded.reload,
    provider,
    credential,
    /** Nothing until they are known. */
    voices: voicesRead ? (voices.data ?? cached(voicesRead)) : NO_VOICES,
    choose,
    connect,
    disconnect,
    setVoice,
    setSpeechModel,
  };
}
