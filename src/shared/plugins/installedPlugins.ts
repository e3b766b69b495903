/** What an installed plugin has brought. */
import type { CapabilityInstall } from "@/contract/integrations/marketplace";
import type { McpServer } from "@/contract/integrations/mcpServers";
import {
  type PluginPart,
  PluginPartSchema,
  type PluginPreview,
  PluginPreviewSchema,
} from "@/contract/integrations/pluginPreview";

type Config = CapabilityInstall["config"];

const PartsSchema = PluginPartSchema.array();

/** Older installs name no parts: they brought everything. */
export function installedPluginParts({ parts }: Config): PluginPart[] {
  const named = PartsSchema.safeParse(parts);
  return named.success ? named.data : ["connector", "skills"];
}

/** An install keeps a copy of what was previewed. */
export function installedPreview(config: Config): PluginPreview | undefined {
  return PluginPreviewSchema.safeParse(config).data;
}

export const hasPluginConnector = ({ config }: Pick<CapabilityInstall, "config">) =>
  installedPluginParts(config).includes("connector");

export const pluginSkillCount = ({ config }: Pick<CapabilityInstall, "config">) =>
  installedPluginParts(config).includes("skills")
    ? (installedPreview(config)?.skills.length ?? 0)
    : 0;

export const mcpServerReady = ({
  oauthStatus,
  health,
}: Pick<McpServer, "oauthStatus" | "health">) =>
  oauthStatus === "connected" || health.status === "ok";
