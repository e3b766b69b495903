/**
 * A new bot may speak first, to ask what it should be for. It does so only while its user looks at
 * its chat and has written nothing yet.
 */
import { rpc } from "../rpc/rpc";

export const FOCUS_PROMPT_DELAY_MS = 10_000;

let allowed: string | undefined;
const cancelled = new Set<string>();
let pending: { botId: string; timer: ReturnType<typeof setTimeout> } | undefined;

/** The bot has just been made and its chat is opening. */
export function allowFocusPrompt(botId: string) {
  cancelled.delete(botId);
  allowed = botId;
}

export function scheduleFocusPrompt(botId: string, atOnce: boolean) {
  if (cancelled.has(botId) || (allowed !== undefined && allowed !== botId)) return;
  dropPending();
  if (atOnce) return askFirst(botId);
  const timer = setTimeout(() => {
    pending = undefined;
    if (!cancelled.has(botId)) askFirst(botId);
  }, FOCUS_PROMPT_DELAY_MS);
  pending = { botId, timer };
}

const askFirst = (botId: string) => void rpc("onboarding/promptFocus", { botId }).catch(() => {});

function dropPending() {
  clearTimeout(pending?.timer);
  pending = undefined;
}

/** Takes back that a bot may speak first. Without an id, that is whichever bot may. */
export function cancelFocusPrompt(botId?: string) {
  if (botId !== undefined) cancelled.add(botId);
  if (botId === undefined || allowed === botId) allowed = undefined;
  if (botId === undefined || pending?.botId === botId) dropPending();
}

/** This bot's chat is on screen, and no other. */
export function focusPromptThreadActive(botId: string) {
  for (const other of [allowed, pending?.botId]) {
    if (other !== undefined && other !== botId) cancelFocusPrompt(other);
  }
}
