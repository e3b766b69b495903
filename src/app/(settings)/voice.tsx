export { VoiceSettings as default } from "@/voice/settings/VoiceSettings";
