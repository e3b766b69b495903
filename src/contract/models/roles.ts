/** Which model does which kind of work, and which ones follow when it fails. */
import { z } from "zod";
import { Id, ThinkingLevelSchema } from "../base/records";
import { text } from "../base/text";
import { MAX_MODEL_BACKUPS } from "./limits";

export const ModelBackupChoiceSchema = z.object({
  provider: text({ trim: true, min: 1, max: 128 }),
  modelId: text({ trim: true, min: 1, max: 512 }),
});

/** Choices differ as soon as their connections do, and ids count as they are written. */
export function modelChoiceListSchema<
  Choice extends z.ZodType<{ provider: string; modelId: string; credentialId?: string }>,
>(choiceSchema: Choice) {
  return z
    .array(choiceSchema)
    .max(MAX_MODEL_BACKUPS)
    .superRefine((choices, context) => {
      const seen = new Set<string>();
      choices.forEach(({ provider, modelId, credentialId = null }, at) => {
        const identity = JSON.stringify([provider, modelId, credentialId]);
        if (seen.has(identity)) {
          context.addIssue({ code: "custom", path: [at], message: "Backup models must be unique" });
        }
        seen.add(identity);
      });
    });
}

export const ModelBackupListSchema = modelChoiceListSchema(ModelBackupChoiceSchema);

export const ModelRoleSchema = z.enum(["main", "approval"]);
export type ModelRole = z.infer<typeof ModelRoleSchema>;

export const ModelRoleChoiceSchema = ModelBackupChoiceSchema.extend({
  thinkingLevel: ThinkingLevelSchema.nullish(),
  /** The connection through which the model runs; absent when any of the provider's will do. */
  credentialId: Id.optional(),
});
export type ModelRoleChoice = z.infer<typeof ModelRoleChoiceSchema>;

export const ModelRoleSettingsSchema = z.object({
  primary: ModelRoleChoiceSchema.nullable(),
  backups: modelChoiceListSchema(ModelRoleChoiceSchema),
});
export type ModelRoleSettings = z.infer<typeof ModelRoleSettingsSchema>;

/** A member that is left out stays as it is. */
export const ModelRoleUpdateSchema = ModelRoleSettingsSchema.partial();
export type ModelRoleUpdate = z.infer<typeof ModelRoleUpdateSchema>;

export const ModelRoleViewSchema = ModelRoleSettingsSchema.extend({
  /** Serves while the user has chosen no primary model. */
  deploymentPrimary: ModelRoleChoiceSchema.nullish(),
});
export type ModelRoleView = z.infer<typeof ModelRoleViewSchema>;
