/** Whom a message between bots reaches, how far a chain of them goes, and who may stay silent. */
import type { BotMessageIntent, MessageBlock } from "@/contract/thread/messageBlocks";
import type { Environment } from "../environment";

const DEFAULT_BOT_MESSAGE_MAX_HOPS = 6;

/** A given id decides alone. A name must fit exactly, or be the only one that differs in case. */
export function resolveBotAddress<Bot extends { id: string; name: string }>(
  bots: readonly Bot[],
  address: { botId?: string; name?: string },
): Bot | undefined {
  const botId = address.botId?.trim();
  if (botId) return bots.find((bot) => bot.id === botId);
  const name = address.name?.trim();
  if (!name) return undefined;
  const exact = bots.find((bot) => bot.name === name);
  if (exact) return exact;
  const alike = bots.filter((bot) => bot.name.toLowerCase() === name.toLowerCase());
  return alike.length === 1 ? alike[0] : undefined;
}

/** How many times a chain of messages may be passed on before it must end. */
export function botMessageMaxHops(environment: Environment = process.env): number {
  const limit = Number(environment.BOT_MESSAGE_MAX_HOPS?.trim() || DEFAULT_BOT_MESSAGE_MAX_HOPS);
  return Number.isInteger(limit) && limit >= 1 ? limit : DEFAULT_BOT_MESSAGE_MAX_HOPS;
}

/** The number of the message that answers or passes on the given one. A chain begins at 1. */
export function nextBotMessageHop(hop?: number): number {
  return hop !== undefined && Number.isInteger(hop) && hop > 0 ? hop + 1 : 1;
}

export function botMessageHopExhausted(hop: number, environment?: Environment): boolean {
  return hop > botMessageMaxHops(environment);
}

/** The message from another bot that a run answers. */
export function botMessageContext(blocks: readonly MessageBlock[]) {
  return blocks.find((block) => block.kind === "bot_message_received");
}

export function botMessageAllowsSilence(
  intent: BotMessageIntent | undefined,
  forbidSilence = false,
): boolean {
  return intent === "fyi" && !forbidSilence;
}
