/** How replies are spoken and calls are heard: by this device, or by a provider of the user's. */
import { ModelSettingsGate } from "@/capabilities/models/ModelSettingsGate";
import { errorText } from "@/client/errors/errorText";
import { useAction } from "@/client/screen/useAction";
import { isAnswered, useLoaded } from "@/client/screen/useLoaded";
import { OPENAI_COMPATIBLE_PROVIDER_ID } from "@/contract/models/limits";
import type { VoiceCatalogEntry } from "@/contract/models/voice";
import { useI18n } from "@/i18n/useI18n";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { SettingsGroup, SettingsRow } from "@/ui/controls/SettingsGroup";
import { LoadState } from "@/ui/layout/LoadState";
import { PageError } from "@/ui/layout/PageMessages";
import { SettingsPage } from "@/ui/layout/SettingsPage";
import { loadDeviceVoiceEnabled, saveDeviceVoiceEnabled } from "../speech/deviceVoicePreference";
import { DisconnectRow } from "./DisconnectRow";
import { ProviderForm } from "./ProviderForm";
import { SoundSwitches } from "./SoundSwitches";
import { useVoiceProviders } from "./useVoiceProviders";

export const VoiceSettings = () => (
  <ModelSettingsGate>
    <VoiceSettingsContent />
  </ModelSettingsGate>
);

function VoiceSettingsContent() {
  const { t } = useI18n();
  const providers = useVoiceProviders();
  const { data, loadError, provider, credential, voices, target } = providers;
  const { busy, error, run } = useAction();
  const device = useLoaded(
    { queryKey: ["device speaks"], queryFn: loadDeviceVoiceEnabled },
    t("Could not load voice settings"),
  );
  const isAccount = target.scope === "account";
  const isOnDevice = isAccount && device.data === true;
  // The switch decides which provider speaks, and is here before the page has come in.
  const isDeviceKnown = !isAccount || isAnswered(device);
  /** What stands below waits for what is above it, so that nothing is pushed away. */
  const isWhole = loadError !== undefined || (data && (isOnDevice || voices)) !== undefined;

  const saveDeviceVoice = async (on: boolean) => {
    try {
      await device.save(on, () => saveDeviceVoiceEnabled(on));
    } catch (cause) {
      throw new Error(errorText(cause, t("Could not save that preference")), { cause });
    }
  };
  const chooseProvider = (id: string) =>
    run(async () => {
      if (isOnDevice) await saveDeviceVoice(false);
      try {
        await providers.choose(id);
      } catch (failure) {
        if (isOnDevice) await saveDeviceVoice(true);
        throw failure;
      }
    }, t("Could not save that voice"));
  const disconnect = (id: string) => run(() => providers.disconnect(id), t("Could not disconnect"));
  const testVoice = () => run(() => speakSample(t, target.scope), t("Could not play a sample"));
  if (!isDeviceKnown) return <SettingsPage>{null}</SettingsPage>;
  return (
    <SettingsPage>
      <PageError>{error ?? device.error}</PageError>
      {isAccount && (
        <SettingsGroup>
          <SettingsRow
            title={t("This device")}
            detail={
              isOnDevice
                ? t("Free, works offline")
                : t("Your phone's built-in voice. Free, no account needed")
            }
            accessibilityRole="checkbox"
            checked={isOnDevice}
            disabled={busy}
            dimmed={busy}
            onPress={() => void run(() => saveDeviceVoice(!isOnDevice))}
          />
        </SettingsGroup>
      )}
      <LoadState inline data={data} error={loadError} reload={providers.reload} />
      <SettingsGroup>
        {data?.catalog.map((entry) => (
          <SettingsRow
            key={entry.id}
            title={t(entry.name)}
            detail={providerDetail(t, entry, data.credentials)}
            checked={entry === provider && !isOnDevice}
            disabled={busy}
            dimmed={busy}
            onPress={() => void chooseProvider(entry.id)}
          />
        ))}
      </SettingsGroup>
      {provider && !isOnDevice && (
        <ProviderForm
          // What was typed for a connection goes when the connection does.
          key={`${provider.id} ${credential !== undefined}`}
          provider={provider}
          providers={providers}
          disabled={busy}
          run={run}
        />
      )}
      {isAccount && isWhole && (isOnDevice || data?.status.ready) && (
        <NativeActionButton
          label={t("Hear a sample")}
          prominence="secondary"
          fill
          icon={{ android: "volume-medium-outline" }}
          disabled={busy}
          onPress={() => void testVoice()}
        />
      )}
      {isAccount && isWhole && <SoundSwitches />}
      {isAccount && isWhole && (
        <SettingsGroup>
          {credential && provider && !isOnDevice && (
            <DisconnectRow
              title={t("Disconnect")}
              name={t(provider.name)}
              disabled={busy}
              onConfirm={() => disconnect(provider.id)}
            />
          )}
          {data && hasStrayServer(data) && (
            <DisconnectRow
              title={t("Disconnect Self-hosted")}
              name={t("Self-hosted")}
              disabled={busy}
              onConfirm={() => disconnect(OPENAI_COMPATIBLE_PROVIDER_ID)}
            />
          )}
        </SettingsGroup>
      )}
    </SettingsPage>
  );
}

type Translate = ReturnType<typeof useI18n>["t"];
type Credentials = readonly { provider: string }[];

function providerDetail(t: Translate, { id, transcribe }: VoiceCatalogEntry, all: Credentials) {
  if (all.some(({ provider }) => provider === id)) return t("Connected");
  return transcribe ? t("Speak + transcribe") : t("Speak only");
}

/** A speech server of the user's own that this server no longer offers. */
const hasStrayServer = (data: { catalog: readonly { id: string }[]; credentials: Credentials }) =>
  !data.catalog.some(({ id }) => id === OPENAI_COMPATIBLE_PROVIDER_ID) &&
  data.credentials.some(({ provider }) => provider === OPENAI_COMPATIBLE_PROVIDER_ID);

async function speakSample(t: Translate, scope: "account" | "space") {
  const { speakText } = await import("../speech/speak");
  const sample = t("Hi, this is how I'll sound when I read replies out loud.");
  if (!(await speakText(sample, { scope }))) throw new Error(t("Connect a voice provider first."));
}
