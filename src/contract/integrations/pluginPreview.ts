/** What a plugin brings, as the service read it from its repository. Installs keep a copy. */
import { z } from "zod";
import {
  COMMIT_PATTERN,
  PLUGIN_DIGEST_PATTERN,
  PLUGIN_FORMATS,
  PLUGIN_PARTS,
  PLUGIN_SKIPPED_KINDS,
  PLUGIN_TRANSPORTS,
} from "./pluginValues";

export const PluginPartSchema = z.enum(PLUGIN_PARTS);
export type PluginPart = z.infer<typeof PluginPartSchema>;

/** Pins the very content that the user has seen. */
export const PluginDigest = z.string().regex(PLUGIN_DIGEST_PATTERN);

export const PluginPreviewSkillSchema = z.object({
  name: z.string(),
  description: z.string(),
  files: z.array(z.string()).optional(),
});

export const PluginPreviewMcpServerSchema = z.object({
  name: z.string(),
  transport: z.enum(PLUGIN_TRANSPORTS),
  endpoint: z.string(),
  staticHeaderKeys: z.array(z.string()),
});

export const PluginPreviewSkippedSchema = z.object({
  kind: z.enum(PLUGIN_SKIPPED_KINDS),
  name: z.string(),
  reason: z.string(),
});

export const PluginPreviewSchema = z.object({
  format: z.enum(PLUGIN_FORMATS),
  name: z.string(),
  version: z.string().nullable(),
  description: z.string(),
  author: z.string().nullable(),
  homepage: z.string().nullable(),
  repository: z.string().nullable(),
  license: z.string().nullable(),
  keywords: z.array(z.string()),
  resolvedSha: z.string().regex(COMMIT_PATTERN),
  /** To install from, in place of the source that was previewed. */
  pinnedSource: z.string().optional(),
  installedSource: z.string().optional(),
  digest: PluginDigest,
  skills: z.array(PluginPreviewSkillSchema),
  mcpServers: z.array(PluginPreviewMcpServerSchema),
  skipped: z.array(PluginPreviewSkippedSchema),
  builtinNames: z.array(z.string()).optional(),
});
export type PluginPreview = z.infer<typeof PluginPreviewSchema>;
