/** What an installed plugin has brought. */
import type { CapabilityInstall } from "@/contract/integrations/marketplace";
import type { McpServer } from "@/contract/integrations/mcpServers";
import type { PluginPart, PluginPreview } from "@/contract/integrations/pluginPreview";
import {
  COMMIT_PATTERN,
  PLUGIN_DIGEST_PATTERN,
  PLUGIN_FORMATS,
  PLUGIN_PARTS,
  PLUGIN_SKIPPED_KINDS,
  PLUGIN_TRANSPORTS,
} from "@/contract/integrations/pluginValues";
import { isText, listOf, oneOf, orAbsent, orNull, recordOf, textLike } from "../records/recordOf";

type Config = CapabilityInstall["config"];

const isTextOrNull = orNull(isText);
const isTextList = listOf(isText);

/**
 * Only the fields named here are looked at, so a config with further ones, such as `parts`, still
 * passes. One field of the wrong form rejects the whole preview. Fields under `orNull` must be
 * there, if only as null; those under `orAbsent` may be missing but not null.
 */
const isPreview = recordOf<PluginPreview>({
  format: oneOf(PLUGIN_FORMATS),
  name: isText,
  version: isTextOrNull,
  description: isText,
  author: isTextOrNull,
  homepage: isTextOrNull,
  repository: isTextOrNull,
  license: isTextOrNull,
  keywords: isTextList,
  resolvedSha: textLike(COMMIT_PATTERN),
  pinnedSource: orAbsent(isText),
  installedSource: orAbsent(isText),
  digest: textLike(PLUGIN_DIGEST_PATTERN),
  skills: listOf(recordOf({ name: isText, description: isText, files: orAbsent(isTextList) })),
  mcpServers: listOf(
    recordOf({
      name: isText,
      transport: oneOf(PLUGIN_TRANSPORTS),
      endpoint: isText,
      staticHeaderKeys: isTextList,
    }),
  ),
  skipped: listOf(recordOf({ kind: oneOf(PLUGIN_SKIPPED_KINDS), name: isText, reason: isText })),
  builtinNames: orAbsent(isTextList),
});

/**
 * A missing list or a single unknown part fails the check, and the install then counts as having
 * both parts. An empty list passes and means no parts at all.
 */
const isPartList = listOf(oneOf(PLUGIN_PARTS));

/** Older installs name no parts: they brought everything. */
export const installedPluginParts = ({ parts }: Config): PluginPart[] =>
  isPartList(parts) ? parts : ["connector", "skills"];

/** An install keeps a copy of what was previewed. */
export const installedPreview = (config: Config): PluginPreview | undefined =>
  isPreview(config) ? config : undefined;

export const hasPluginConnector = ({ config }: Pick<CapabilityInstall, "config">) =>
  installedPluginParts(config).includes("connector");

/**
 * Needs both the part and a readable preview: three previewed skills with parts ["connector"]
 * count as 0, and so does a config that fails the preview check.
 */
export const pluginSkillCount = ({ config }: Pick<CapabilityInstall, "config">) =>
  installedPluginParts(config).includes("skills")
    ? (installedPreview(config)?.skills.length ?? 0)
    : 0;

/**
 * Either sign is enough: a connected server is ready whatever its health says, and one that is not
 * connected through OAuth is ready while its health is "ok".
 */
export const mcpServerReady = ({
  oauthStatus,
  health,
}: Pick<McpServer, "oauthStatus" | "health">) =>
  oauthStatus === "connected" || health.status === "ok";
