/** Whether replies are read in a voice of the device, instead of one of the user's voice provider. */
import { secureStorage } from "@/platform/secureStorage";

export const DEVICE_VOICE_KEY = "tuvi.device-voice";

export const loadDeviceVoiceEnabled = async () =>
  (await secureStorage.get(DEVICE_VOICE_KEY)) === "1";

export const saveDeviceVoiceEnabled = (on: boolean) =>
  on ? secureStorage.set(DEVICE_VOICE_KEY, "1") : secureStorage.remove(DEVICE_VOICE_KEY);

/** The device needs nothing, so it speaks where the choice can't be read. */
export const prefersDeviceVoice = () => loadDeviceVoiceEnabled().catch(() => true);
