/**
 * How the sounds of the app and its microphone get on with the rest of the phone. The library is
 * told everything at once, and falls back where something is left out.
 */
const mode = {
  playsInSilentMode: true,
  interruptionMode: "mixWithOthers" as const,
  shouldPlayInBackground: false,
  allowsBackgroundRecording: false,
};

export async function changeAudioMode(change: Partial<typeof mode>): Promise<void> {
  Object.assign(mode, change);
  const { setAudioModeAsync } = await import("expo-audio");
  await setAudioModeAsync(mode);
}
