/** Limits of group chats and team conversations, and the name of a group that was given none. */

export const GROUP_MEMBER_MIN = 2;
export const GROUP_MEMBER_MAX = 10;
export const GROUP_NAME_MAX_LENGTH = 80;

/** Holds for a bot's own rules and for those of one conversation. */
export const TEAM_CHAT_RULES_MAX_LENGTH = 4000;

const CUT_CHARACTER = /[\uD800-\uDBFF]$/;

export function defaultGroupName(names: readonly string[]): string {
  const joined = names.join(", ").trim();
  return joined.slice(0, GROUP_NAME_MAX_LENGTH).replace(CUT_CHARACTER, "").trim();
}
