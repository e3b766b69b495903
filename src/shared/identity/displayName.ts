/**
 * Which of the names that the server stores can be shown. Empty ones, ones without a letter or
 * digit, and identifiers that stand where a name should give way to a word of the caller's choice.
 */

const UUID = /^[0-9a-f]{8}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{12}$/i;
const INTERNAL_WORD = /^__[\w-]+__$/;
const RECORD_ID = /^(?=.*\d)(?:c[a-z0-9]{24}|[a-z][a-z0-9]{23})$/;

const RANDOM_TOKEN = /^(?=.*[a-z])(?=.*[A-Z])(?=.*\d)[\w-]{20,}$/;
/** Names that people give look like random tokens too: ResearchAssistantBeta2, Sales_Team_2024. */
const WORDS_AND_NUMBER = /^[A-Za-z_-]+\d+$/;
const JOINED_WORDS = /^[A-Za-z][a-z]+(?:[A-Z][a-z]+|\d|[_-][A-Za-z][a-z]+)*$/;

export function isOpaqueName(name: string): boolean {
  if (INTERNAL_WORD.test(name) || UUID.test(name) || RECORD_ID.test(name)) return true;
  return RANDOM_TOKEN.test(name) && !WORDS_AND_NUMBER.test(name) && !JOINED_WORDS.test(name);
}

const LETTER_OR_NUMBER = /[\p{L}\p{N}]/u;

export function displayName(name: string | null | undefined, fallback: string): string {
  const trimmed = name?.trim();
  return trimmed && LETTER_OR_NUMBER.test(trimmed) && !isOpaqueName(trimmed) ? trimmed : fallback;
}

interface Account {
  email?: string | null;
  name?: string | null;
  image?: string | null;
}

interface AccountDisplay {
  label: string;
  /** Stands in the avatar of an account without a picture. */
  initial: string | null;
  image: string | null;
}

export function accountDisplay(account: Account, fallback: string): AccountDisplay {
  const email = account.email?.trim() ?? "";
  const label = nameBesideEmail(account.name, email) || email || fallback;
  const initial = LETTER_OR_NUMBER.exec(label)?.[0].toUpperCase() ?? null;
  return { label, initial, image: account.image || null };
}

/** Accounts often begin with a name made from the address. It tells nothing more than the address. */
function nameBesideEmail(name: string | null | undefined, email: string): string {
  const shown = displayName(name, "");
  const address = email.toLowerCase();
  const repeats = [address, address.split("@", 1)[0]].includes(shown.toLowerCase());
  return repeats ? "" : shown;
}

/** In a chat with a single bot, everybody knows who speaks. */
export function shouldShowBotSenderName(chat: {
  isGroup: boolean;
  speakerBotIds: readonly (string | null | undefined)[];
}): boolean {
  return chat.isGroup || new Set(chat.speakerBotIds.filter(Boolean)).size > 1;
}
