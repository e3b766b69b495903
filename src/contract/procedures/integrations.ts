/** What bots can reach besides their model: apps, plugins, and servers with tools. */
import { oc } from "@orpc/contract";
import { z } from "zod";
import { Id, SpaceAvailabilitySchema } from "../base/records";
import { text } from "../base/text";
import { AccountItemSchema, AvailabilityKindSchema } from "../bots/agentSkills";
import { ConnectionCatalogItemSchema, ConnectionSchema } from "../integrations/connections";
import { CONNECTION_LABEL_MAX_LENGTH } from "../integrations/integrationValues";
import {
  CapabilityInstallSchema,
  PluginMarketplaceCatalogSchema,
  PluginSubmissionReviewSchema,
  PluginSubmissionSchema,
  PluginSubmissionStatusSchema,
} from "../integrations/marketplace";
import {
  BotMcpServerSchema,
  McpServerConfigInput,
  McpServerSchema,
  McpToolNameSchema,
} from "../integrations/mcpServers";
import { PluginDigest, PluginPartSchema, PluginPreviewSchema } from "../integrations/pluginPreview";
import {
  IntegrationCatalogResultSchema,
  IntegrationProviderConfigSchema,
  IntegrationSetupStateSchema,
} from "../integrations/providers";
import { BotIdInput, OkResultSchema } from "./sharedInputs";

const IdInput = z.object({ id: Id });
const ItemSchema = z.object({ kind: AvailabilityKindSchema, id: Id });

export const availability = {
  set: oc.input(ItemSchema.extend(SpaceAvailabilitySchema.shape)).output(SpaceAvailabilitySchema),
  items: oc.output(z.array(AccountItemSchema)),
  chooseForSpace: oc
    .input(z.object({ spaceId: Id, items: z.array(ItemSchema).max(500) }))
    .output(OkResultSchema),
};

export const marketplace = {
  catalog: oc
    .input(z.object({ query: text({ trim: true, max: 200 }).default("") }))
    .output(PluginMarketplaceCatalogSchema),
  submissions: oc
    .input(z.object({ status: PluginSubmissionStatusSchema.default("pending") }))
    .output(z.array(PluginSubmissionSchema)),
  review: oc.input(PluginSubmissionReviewSchema).output(PluginSubmissionSchema),
};

const InstallInput = z.object({
  kind: z.enum(["skill", "plugin", "mcp", "api", "graphql"]),
  name: text({ min: 1, max: 120 }),
  source: text({ min: 1, max: 2048 }),
  config: z.record(z.string(), z.unknown()).default({}),
  credential: text({ max: 16_384 }).optional(),
  /** Pins what is installed to what was previewed. */
  pluginDigest: PluginDigest.optional(),
  pluginParts: z.array(PluginPartSchema).min(1).max(2).optional(),
});

export const capabilities = {
  list: oc.output(z.array(CapabilityInstallSchema)),
  catalogSearch: oc
    .input(
      z.object({
        query: text({ trim: true, max: 253 }).default(""),
        usePublicCatalog: z.boolean().default(false),
      }),
    )
    .output(z.object({ enabled: z.boolean(), results: z.array(IntegrationCatalogResultSchema) })),
  install: oc.input(InstallInput).output(CapabilityInstallSchema),
  pluginParts: oc
    .input(IdInput.extend({ parts: z.array(PluginPartSchema).max(2) }))
    .output(z.object({ install: CapabilityInstallSchema.nullable() })),
  pluginPreview: oc
    .input(z.object({ source: text({ min: 1, max: 2048 }) }))
    .output(PluginPreviewSchema),
  remove: oc.input(IdInput).output(OkResultSchema),
};

const AssignmentInput = z.object({ botId: Id, serverId: Id, threadId: Id.optional() });
const ServerIdInput = z.object({ serverId: Id });

export const mcp = {
  servers: {
    list: oc.output(z.array(McpServerSchema)),
    create: oc.input(McpServerConfigInput).output(McpServerSchema),
    update: oc
      .input(
        z.union([
          IdInput.extend({ config: McpServerConfigInput }),
          // Without `never`, a faulty configuration with a secret would pass as a mere secret.
          IdInput.extend({
            config: z.never().optional(),
            secret: text({ min: 1, max: 16_384 }),
          }),
        ]),
      )
      .output(McpServerSchema),
    remove: oc.input(IdInput).output(OkResultSchema),
    test: oc.input(IdInput).output(McpServerSchema),
  },
  assignments: {
    list: oc.input(BotIdInput).output(z.array(BotMcpServerSchema)),
    all: oc.output(z.array(BotMcpServerSchema)),
    approve: oc.input(AssignmentInput).output(BotMcpServerSchema),
    dismiss: oc.input(AssignmentInput).output(OkResultSchema),
    replace: oc
      .input(
        BotIdInput.extend({
          assignments: z.array(
            ServerIdInput.extend({
              allowAllTools: z.boolean().default(true),
              allowedTools: z.array(McpToolNameSchema).max(500).default([]),
            }),
          ),
        }),
      )
      .output(z.array(BotMcpServerSchema)),
  },
  oauth: {
    begin: oc.input(ServerIdInput.extend({ redirectUri: z.url().optional() })).output(
      z.discriminatedUnion("status", [
        z.object({
          status: z.literal("authorization_required"),
          sessionId: Id,
          authorizationUrl: z.url(),
        }),
        z.object({ status: z.literal("already_connected") }),
        /** The server wants no sign-in. */
        z.object({ status: z.literal("authorization_not_requested") }),
      ]),
    ),
    complete: oc
      .input(z.object({ sessionId: Id, code: text({ min: 1 }), state: text({ min: 1 }) }))
      .output(OkResultSchema),
    disconnect: oc.input(ServerIdInput).output(OkResultSchema),
  },
};

export const integrationSetup = {
  get: oc.output(IntegrationSetupStateSchema),
  save: oc.input(IntegrationProviderConfigSchema).output(OkResultSchema),
};

const ConnectionIdInput = z.object({ connectionId: Id });

export const connections = {
  catalog: oc
    .input(z.object({ query: z.string().optional(), connectorId: z.string().optional() }))
    .output(z.array(ConnectionCatalogItemSchema)),
  list: oc.output(z.array(ConnectionSchema)),
  begin: oc
    .input(
      z.object({
        connectorId: z.string().default("composio"),
        provider: z.string(),
        displayName: z.string(),
      }),
    )
    .output(ConnectionIdInput.extend({ authorizationUrl: z.string().nullable() })),
  complete: oc
    .input(ConnectionIdInput.extend({ code: z.string().optional() }))
    .output(ConnectionSchema),
  rename: oc
    .input(
      ConnectionIdInput.extend({
        displayName: text({ trim: true, min: 1, max: CONNECTION_LABEL_MAX_LENGTH }),
      }),
    )
    .output(ConnectionSchema),
  revoke: oc.input(ConnectionIdInput).output(OkResultSchema),
  tools: oc
    .input(z.object({ connectorId: z.string(), provider: z.string() }))
    .output(z.array(z.object({ name: z.string(), description: z.string() }))),
};
