/** Calls that a bot makes to its user: the server's settings, and the call that is ringing now. */
import type { MessageBlock } from "@/contract/thread/messageBlocks";
import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import { callClientNonce } from "../voice/callNonce";
import type { Environment } from "./environment";

export type CallRequest = Extract<MessageBlock, { kind: "call_request" }>;
export type RingingCall = Pick<CallRequest, "callId" | "reason" | "opening" | "expiresAt">;

export function phoneCallSettings(environment: Environment = {}) {
  return {
    phoneCallsEnabled: environment.PHONE_CALLS_ENABLED === "true",
    phoneCallCooldownMinutes: positive(environment.PHONE_CALL_COOLDOWN_MINUTES) ?? 2,
    phoneCallRingSeconds: positive(environment.PHONE_CALL_RING_SECONDS) ?? 45,
  };
}

export const callRequestClientNonce = (callId: string) => callClientNonce(callId, "request");

export function callRequestBlock(blocks: readonly MessageBlock[] = []): CallRequest | undefined {
  const [first] = blocks;
  return first?.kind === "call_request" ? first : undefined;
}

/** `now` in milliseconds. A time of expiry that can't be read keeps a call ringing. */
export function ringingCall(messages: readonly ThreadMessage[], now: number): RingingCall | null {
  for (const message of messages) {
    const request = message.role === "bot" ? callRequestBlock(message.blocks) : undefined;
    if (request?.status !== "ringing" || Date.parse(request.expiresAt) <= now) continue;
    const { callId, reason, opening, expiresAt } = request;
    return { callId, reason, opening, expiresAt };
  }
  return null;
}

function positive(text: string | undefined): number | undefined {
  const value = Number(text);
  return Number.isFinite(value) && value > 0 ? value : undefined;
}
