/** The platforms that hold connected accounts, and the search for services to connect. */
import { z } from "zod";
import { text } from "../base/text";

export const IntegrationProviderIdSchema = z.enum(["composio", "pipedream"]);

/**
 * `provider` decides which credentials are required, and keys of the other platform are stripped.
 * Leaving out the Pipedream environment means "production".
 */
export const IntegrationProviderConfigSchema = z.discriminatedUnion("provider", [
  z.object({
    provider: z.literal("composio"),
    apiKey: text({ trim: true, min: 1, max: 16_384 }),
  }),
  z.object({
    provider: z.literal("pipedream"),
    clientId: text({ trim: true, min: 1, max: 512 }),
    clientSecret: text({ trim: true, min: 1, max: 16_384 }),
    projectId: text({ trim: true, min: 1, max: 512 }),
    environment: z.enum(["production", "development"]).default("production"),
  }),
]);

/**
 * `configured` is told for each listed platform, but the schema does not demand that both
 * platforms are listed or that none is repeated.
 */
export const IntegrationSetupStateSchema = z.object({
  canConfigure: z.boolean(),
  needsSetup: z.boolean(),
  webUrl: z.url(),
  providers: z.array(z.object({ id: IntegrationProviderIdSchema, configured: z.boolean() })),
});

/**
 * `auth` may be null as well as have the type "none", so readers must handle both. `headerName`
 * may be null with every type, even "header".
 */
export const IntegrationCatalogSurfaceSchema = z.object({
  kind: z.enum(["mcp", "openapi", "graphql", "cli"]),
  slug: z.string(),
  source: z.string().nullable(),
  auth: z
    .object({
      type: z.enum(["none", "bearer", "header"]),
      headerName: z.string().nullable(),
      note: z.string().nullable(),
    })
    .nullable(),
});

export const IntegrationCatalogResultSchema = z.object({
  domain: z.string(),
  name: z.string(),
  description: z.string(),
  pageUrl: z.string().nullable(),
  surfaces: z.array(IntegrationCatalogSurfaceSchema),
});
