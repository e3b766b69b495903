/** What people are told before their data goes to an AI service. */

export const AI_DATA_DISCLOSURES = {
  model:
    "Messages, chat history, bot instructions, memories, attachments, screenshots and connected-app content are sent to run your bots, including routines.",
  voice:
    "Your recordings are sent for transcription, and text you play is sent to generate speech.",
  memory:
    "Conversation summaries, memories, searches and bot and Space IDs are sent to store and recall context.",
} as const;
export type AiDataUse = keyof typeof AI_DATA_DISCLOSURES;

export const AI_DISCLOSURE_VERSION = "2026-09-14";

/** The product's own policy, where the server names no other. Set when the app is built. */
export const AI_PRIVACY_URL = process.env.EXPO_PUBLIC_PRIVACY_URL ?? "https://example.com/privacy/";

export const AI_CONSENT_REQUIRED = "Review AI data sharing in Account settings before continuing.";
export const AI_DATA_SHARING_DENIED_CODE = "ai_data_sharing_denied";
export const AI_DATA_SHARING_DECISIONS = ["granted", "denied"] as const;
