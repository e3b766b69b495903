/** The AI services that a user's data would reach, and which of them the user has allowed. */
import { z } from "zod";
import { SettingsScopeSchema } from "../base/records";

export const AiDataUseSchema = z.enum(["model", "voice", "memory"]);

export const AiConsentQuerySchema = z
  .object({
    botId: z.string().optional(),
    groupId: z.string().optional(),
    routineId: z.string().optional(),
    uses: z.array(AiDataUseSchema).optional(),
    settingsScope: SettingsScopeSchema.optional(),
  })
  .default({});

export const AiRecipientSchema = z.object({
  key: z.string(),
  name: z.string(),
  use: AiDataUseSchema,
  detail: z.string(),
  privacyUrl: z.url().optional(),
  allowed: z.boolean(),
});
export type AiRecipient = z.infer<typeof AiRecipientSchema>;

/** An allowance sends `scope` and `version` back as they came. */
export const AiConsentStatusSchema = z.object({
  scope: z.string(),
  version: z.string(),
  recipients: z.array(AiRecipientSchema),
  privacyUrl: z.url().optional(),
});
export type AiConsentStatus = z.infer<typeof AiConsentStatusSchema>;
