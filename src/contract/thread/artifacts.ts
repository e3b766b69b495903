/** Files that people attach and bots make. Several versions of one file form a family. */
import { z } from "zod";
import { Id } from "../base/records";

/** One version. It belongs to the group's chat if it names a group, else to the bot's. */
export const ArtifactSchema = z.object({
  id: Id,
  botId: Id.nullable(),
  groupId: Id.nullable(),
  runId: Id.nullable(),
  name: z.string(),
  description: z.string().nullable(),
  mimeType: z.string(),
  size: z.int(),
  version: z.int(),
  createdAt: z.string(),
});
export type Artifact = z.infer<typeof ArtifactSchema>;

export const ArtifactVersionSchema = z.object({
  id: Id,
  version: z.int(),
  name: z.string(),
  createdAt: z.string(),
});

export const ArtifactWithContentSchema = ArtifactSchema.extend({ contentBase64: z.string() });
