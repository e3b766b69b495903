/** The sounds of a call besides the voices. */
import { useAction } from "@/client/screen/useAction";
import { useLoaded } from "@/client/screen/useLoaded";
import { useI18n } from "@/i18n/useI18n";
import { ErrorText } from "@/ui/controls/ErrorText";
import { SettingsGroup, SettingsSwitch } from "@/ui/controls/SettingsGroup";
import { callSounds, waitSound } from "../sounds/soundPreferences";

export function SoundSwitches() {
  const { t } = useI18n();
  const calls = useSound("call sounds", callSounds);
  const waiting = useSound("waiting sound", waitSound);
  const toggleCallSounds = async (on: boolean) => {
    if (!(await calls.onChange(on)) || !on) return;
    const { playCallCue } = await import("../sounds/callSounds");
    await playCallCue("start").catch(() => {});
  };
  return (
    <>
      <SettingsGroup>
        <SettingsSwitch
          {...calls}
          label={t("Call sounds")}
          onChange={(on) => void toggleCallSounds(on)}
        />
        <SettingsSwitch
          {...waiting}
          label={t("Waiting sound")}
          onChange={(on) => void waiting.onChange(on)}
        />
      </SettingsGroup>
      <ErrorText>{calls.error ?? waiting.error}</ErrorText>
    </>
  );
}

function useSound(name: string, { load, save }: typeof callSounds) {
  const { t } = useI18n();
  const sound = useLoaded({ queryKey: [name], queryFn: load }, t("Could not load voice settings"));
  const { error, run } = useAction();
  /** True once the choice is stored. */
  const onChange = async (on: boolean) => {
    let isStored = false;
    await run(async () => {
      await sound.save(on, () => save(on));
      isStored = true;
    }, t("Could not save that preference"));
    return isStored;
  };
  const { data } = sound;
  return {
    value: data === true,
    disabled: data === undefined,
    error: error ?? sound.error,
    onChange,
  };
}
