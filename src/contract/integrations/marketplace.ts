/** What is installed for the bots, what the marketplace offers, and how plugins get into it. */
import { z } from "zod";
import { Id, SpaceAvailabilitySchema } from "../base/records";
import { text } from "../base/text";

/**
 * Nullable members must be present, as null if there is no value; only `availability` may be left
 * out.
 */
export const CapabilityInstallSchema = z.object({
  id: Id,
  kind: z.enum(["skill", "plugin", "mcp", "api", "graphql", "connection"]),
  name: z.string(),
  source: z.string(),
  version: z.string().nullable(),
  digest: z.string().nullable(),
  secretConfigured: z.boolean(),
  config: z.record(z.string(), z.unknown()),
  availability: SpaceAvailabilitySchema.optional(),
  createdAt: z.string(),
});
export type CapabilityInstall = z.infer<typeof CapabilityInstallSchema>;

export const PluginMarketplaceEntrySchema = z.object({
  id: z.string(),
  name: z.string(),
  displayName: z.string(),
  description: z.string(),
  keywords: z.array(z.string()),
  category: z.string().nullable(),
  logo: z.string().nullable(),
  homepage: z.string().nullable(),
  domains: z.array(z.string()),
  registry: z.string(),
  source: z.string(),
  installedSource: z.string(),
  hasConnector: z.boolean(),
  skillCount: z.int().min(0),
});

/**
 * Entries can be listed even when some registries are named as unavailable or some entries were
 * skipped.
 */
export const PluginMarketplaceCatalogSchema = z.object({
  entries: z.array(PluginMarketplaceEntrySchema),
  unavailableRegistries: z.array(z.string()),
  skippedEntries: z.int().min(0),
});

/**
 * The order matters: text is trimmed, then parsed as a URL, and `abort` ends there on failure so
 * that one mistake gives one issue. An http address parses and fails only the last check.
 */
const HttpsUrl = text({ trim: true, max: 2048 })
  .refine(URL.canParse, { error: "Invalid URL", abort: true })
  .refine((url) => url.startsWith("https://"), "Use an https:// URL");

/**
 * Plain members rather than a schema, so that both the input and the stored submission can spread
 * them. A tighter limit here therefore also applies to submissions that already exist. The email
 * is trimmed before its format is checked.
 */
const submission = {
  email: text({ trim: true, max: 254 }).pipe(z.email()),
  name: text({ trim: true, min: 1, max: 80 }),
  logo: HttpsUrl,
  source: HttpsUrl,
  description: text({ trim: true, min: 1, max: 2000 }),
  /** How the plugin was tested. */
  testing: text({ trim: true, min: 1, max: 4000 }),
};

/**
 * A website can be left out, but not sent as blanks. `tested` must be true; false is refused
 * rather than recorded.
 */
export const PluginSubmissionInputSchema = z.object({
  ...submission,
  website: HttpsUrl.optional(),
  tested: z.literal(true),
});

export const PluginSubmissionStatusSchema = z.enum(["pending", "approved", "rejected"]);

/**
 * Here the website is any string or null, without the https check of the input, and `tested` is
 * not carried over.
 */
export const PluginSubmissionSchema = z.object({
  ...submission,
  website: z.string().nullable(),
  id: z.string(),
  status: PluginSubmissionStatusSchema,
  reason: z.string().nullable(),
  createdAt: z.string(),
  reviewedAt: z.string().nullable(),
});

/**
 * `decision` selects the shape, so a reason is required for a rejection alone; one sent with an
 * approval is dropped, as z.object strips unknown keys.
 */
export const PluginSubmissionReviewSchema = z.discriminatedUnion("decision", [
  z.object({ id: Id, decision: z.literal("approve") }),
  z.object({
    id: Id,
    decision: z.literal("reject"),
    reason: text({ trim: true, min: 1, max: 1000 }),
  }),
]);
