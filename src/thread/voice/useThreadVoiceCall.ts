/** Calls the bot of the open chat, and leads from its chat to another bot's. */

import { router } from "expo-router";
import { type RefObject, useEffect, useRef } from "react";
import { signedInAccount } from "@/client/auth/signedInAccount";
import { alertFailure } from "@/client/errors/alertFailure";
import { rpc } from "@/client/rpc/rpc";
import { isHostedService } from "@/client/server/hostedService";
import { currentSessionGeneration } from "@/client/session/sessionGeneration";
import { t } from "@/i18n/translate";
import type { RosterBot } from "@/messages/types";
import { dialogs } from "@/platform/dialogs";
import { recorder } from "@/platform/recorder";
import { currentCall } from "@/voice/call/callStore";
import { startCall } from "@/voice/startCall";
import { findSwitchTarget, ringOnArrival, takeRingOnArrival } from "../send/switchBot";
import type { IsCurrentTarget } from "../types";
import { loadCallerName, resolveVoiceCallPlan } from "./callPlan";
import { offerVoiceSettings } from "./offerVoiceSettings";

interface CallableChat {
  botId: string | undefined;
  readOnly: boolean;
  displayName: string;
  currentBot: RosterBot | undefined;
  roster: { mentionBots: readonly RosterBot[] };
  isCurrentTarget: IsCurrentTarget;
}

export function useThreadVoiceCall(chat: CallableChat) {
  const { botId } = chat;
  const latest = useRef(chat);
  latest.current = chat;
  const isStarting = useRef(false);
  const { current: call } = useRef(async (switched: boolean, session: number) => {
    if (!latest.current.botId || latest.current.readOnly || isStarting.current) return;
    isStarting.current = true;
    await callBot(latest, switched, session).finally(() => {
      isStarting.current = false;
    });
  });
  // Somebody asked for this bot, in a call with another one.
  useEffect(() => {
    const session = currentSessionGeneration();
    if (botId && takeRingOnArrival(botId, session)) void call(true, session);
  }, [botId, call]);
  return { startVoiceCall: () => void call(false, currentSessionGeneration()), openBotChat };
}

async function callBot(latest: RefObject<CallableChat>, switched: boolean, session: number) {
  const { botId, isCurrentTarget } = latest.current;
  const isHere = () => isCurrentTarget(botId, undefined);
  try {
    const [plan, name] = await Promise.all([planCall(), loadCallerName(signedInAccount)]);
    if (!botId || !isHere()) return;
    if (plan.kind === "settings") return openVoiceSettings();
    if (plan.kind === "provider") await recorder.askPermission();
    if (recorder.isRefused()) return offerMicrophone();
    if (plan.kind === "dictation") {
      const way = t("Allow speech recognition in Settings, or connect a voice provider.");
      return offerVoiceSettings(t("Calls need transcription"), way, t("Not now"));
    }
    const { displayName, currentBot } = latest.current;
    const botName = displayName || t("Bot");
    const callId = await startCall({
      botId,
      botName,
      ...(currentBot?.color && { botColor: currentBot.color }),
      greeting: greeting(botName, name, switched),
      transcribe: plan.transcribe,
      session,
      switchBot: (heard) => switchTarget(heard, latest.current, botId),
    });
    if (callId && plan.kind === "device") void allowTranscriptionLater(callId);
  } catch (failure) {
    if (isHere()) openVoiceSettings(failure);
  }
}

/** What a call is made of is loaded with the first one. */
async function planCall() {
  const [{ prefersDeviceVoice }, { dictationAvailable }] = await Promise.all([
    import("@/voice/speech/deviceVoicePreference"),
    import("@/voice/call/dictation"),
  ]);
  const loadVoiceStatus = () => rpc("voice/status");
  return resolveVoiceCallPlan({ prefersDeviceVoice, dictationAvailable, loadVoiceStatus });
}

function offerMicrophone() {
  const openSettings = () => void recorder.openSettings().catch(() => {});
  dialogs.alert(t("Could not start the call"), t("Allow microphone access to call a bot."), [
    { text: t("Not now"), style: "cancel" },
    { text: t("Settings"), onPress: openSettings },
  ]);
}

/** The hosted service brings its own voices, and has no page for them. */
function openVoiceSettings(failure?: unknown) {
  if (isHostedService()) return alertFailure(t("Could not start the call"), failure);
  router.push("/voice");
}

function greeting(bot: string, name: string | undefined, switched: boolean): string {
  if (switched)
    return name ? t("{bot} here. Hi {name}.", { bot, name }) : t("{bot} here.", { bot });
  return name ? t("Hello {name}, {bot} here.", { bot, name }) : t("Hello, {bot} here.", { bot });
}

function switchTarget(heard: string, { roster }: CallableChat, current: string) {
  const bot = findSwitchTarget(heard, roster.mentionBots);
  if (!bot || bot.id === current) return undefined;
  return { name: bot.name, ring: () => openBotChat(bot, true) };
}

/** The device may lose its ear in the middle of a call, and the provider then takes over. */
async function allowTranscriptionLater(callId: string) {
  const { ready, transcribe } = await rpc("voice/status").catch(() => ({
    ready: false,
    transcribe: false,
  }));
  const call = currentCall();
  if (ready && transcribe && call?.callId === callId) call.controls.allowTranscription();
}

/** Takes the place of the open screen, but not of the inbox. With `ring`, the bot calls. */
function openBotChat({ id, name }: Pick<RosterBot, "id" | "name">, ring: boolean) {
  if (ring) ringOnArrival(id, currentSessionGeneration());
  const chat = { pathname: "/thread", params: { botId: id, name } } as const;
  if (router.canGoBack()) router.replace(chat);
  else router.push(chat);
}
