/**
 * The call that is on, as screens show it. It is at hand from the start of the app; the call itself
 * is loaded with the first one.
 */
import { useSyncExternalStore } from "react";
import { useStore } from "@/client/screen/useStore";
import { createStore } from "@/shared/state/store";
import type { Waiting } from "./waiting";

export interface CallExchange {
  role: "user" | "bot";
  text: string;
}

export interface CallSnapshot {
  callId: string;
  /** Where the bot lives; null for the space that is chosen by default. */
  spaceId: string | null;
  botId: string;
  botName: string;
  botColor: string;
  phase: "listening" | "thinking" | "speaking";
  muted: boolean;
  transcriptOpen: boolean;
  waiting: Waiting;
  /** What went wrong, until somebody is heard again. */
  caption: string;
  /** The user's words, while they speak and while the bot thinks about them. */
  heard: string;
  /** The oldest first. */
  exchanges: readonly CallExchange[];
}

export interface CallControls {
  end(): void;
  toggleMute(): void;
  toggleTranscript(): void;
  /** Lets the call record and transcribe, where the device itself can't listen. */
  allowTranscription(): void;
  /** For whoever answers a question in the chat: what they have just said to it counts no more. */
  takeBack(questionId: string): void;
}

const call = createStore<(CallSnapshot & { controls: CallControls }) | null>(null);

export const showCall = (snapshot: CallSnapshot, controls: CallControls) =>
  call.set({ ...snapshot, controls });

export function hideCall(callId: string) {
  if (call.get()?.callId === callId) call.set(null);
}

/** Where the card of the call ends, from the top of the window. 0 without a call. */
export const callCardBottom = createStore(0);

export const currentCall = call.get;
export const useCallSession = () => useStore(call);

/** For screens that are not to be drawn again with every word. */
export function useIsOnCall(botId: string | undefined): boolean {
  const isOnCall = () => botId !== undefined && call.get()?.botId === botId;
  return useSyncExternalStore(call.subscribe, isOnCall, isOnCall);
}
