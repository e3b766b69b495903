/** "Put me through to Ada": recognises the wish for another bot, and lets its chat ring on arrival. */

const REQUEST =
  /^(?:(?:please|hey|okay|ok|so|can you|could you|would you)[\s,]+)*(?:switch|swap|transfer|put me through|connect me|take me)(?:\s+(?:me|us|over|back|the chat|this chat))*\s+(?:to|with)\s+(.+?)[\s.!?]*$/isu;

/** Nobody asks for a bot in more words than this; the pattern never runs over a long text. */
const LONGEST_REQUEST = 300;

const normalized = (name: string) =>
  name
    .toLowerCase()
    .replace(/[^\p{L}\p{N}\s]/gu, "")
    .replace(/\s+/g, " ")
    .trim();

export function findSwitchTarget<B extends { name: string }>(
  text: string,
  bots: readonly B[],
): B | undefined {
  const request = text.trim();
  if (request.length > LONGEST_REQUEST) return undefined;
  const asked = REQUEST.exec(request)?.[1];
  if (!asked) return undefined;
  const name = normalized(asked);
  const politeless = name.replace(/ +please$/, "");
  const bare = withoutArticle(politeless);
  for (const candidate of [name, withoutArticle(name), politeless, bare]) {
    const same = candidate ? bots.filter((bot) => normalized(bot.name) === candidate) : [];
    if (same.length > 0) return same.length === 1 ? same[0] : undefined;
  }
  const called = bots.filter((bot) => bare !== "" && normalized(bot.name).split(" ")[0] === bare);
  return called.length === 1 ? called[0] : undefined;
}

const withoutArticle = (name: string) => name.replace(/^the +/, "");

interface Ring {
  botId: string;
  session: number;
  at: number;
}

const RINGS_FOR_MS = 10_000;
let waiting: Ring | undefined;

/** The chat of the bot starts a call when it opens, if it opens soon. */
export function ringOnArrival(botId: string, session: number, at = Date.now()) {
  waiting = { botId, session, at };
}

export function takeRingOnArrival(botId: string, session: number, now = Date.now()): boolean {
  const ring = waiting;
  waiting = undefined;
  return ring?.botId === botId && ring.session === session && now - ring.at <= RINGS_FOR_MS;
}
