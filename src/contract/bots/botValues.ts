/** Limits and choices of bots and their settings that screens show or check. */

/** In the order in which a form offers them; the first is the start value. */
export const BOT_COLORS = [
  "#3EC5A8",
  "#F5A03C",
  "#6A6BF5",
  "#9B5CF6",
  "#3B82F6",
  "#F2622A",
  "#D9508A",
] as const;

export const BOT_NAME_MAX_LENGTH = 80;
export const BOT_DESCRIPTION_MAX_LENGTH = 4000;
export const BOT_INSTRUCTIONS_MAX_LENGTH = 20_000;

/** Spawn key of the bot that onboarding creates, so that a repeated attempt makes no second one. */
export const FIRST_BOT_SPAWN_KEY = "onboarding:first";

/** The shape of an environment variable's name. */
export const AGENT_SECRET_NAME_PATTERN = /^[A-Z_][A-Z0-9_]{0,63}$/;

/** The computers that bot settings offer. "local" exists too, but is never chosen there. */
export const BOT_COMPUTER_MODES = ["team", "dedicated"] as const;

export const BOT_SETTINGS_SECTIONS = {
  openWork: ["scratchpad"],
  memory: ["knowledge"],
  advanced: [
    "model",
    "thinking",
    "computer",
    "memoryScope",
    "readAloud",
    "voice",
    "crossSpaceCommunication",
    "fleetManagement",
    "instructions",
    "description",
    "disabledTools",
    "credentials",
    "skills",
    "export",
    "clear",
  ],
} as const;

/** Most bots whose routines one call looks up; longer lists are asked for in batches. */
export const ROUTINE_MENTION_BATCH_MAX = 100;
