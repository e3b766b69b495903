/** What is being read aloud. Nothing is, as yet. */
export const VoicePlayerBar = () => null;
