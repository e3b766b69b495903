/** A connection to a model provider, and a model of the catalogue, as the service reports them. */
import { z } from "zod";
import { Id, ThinkingLevelSchema } from "../base/records";
import { MAX_IMAGES_PER_PROMPT, MAX_MODEL_CONTEXT_WINDOW, MAX_MODEL_MAX_TOKENS } from "./limits";

export const ModelApiProtocolSchema = z.enum(["chat-completions", "responses"]);

/**
 * Either the user types a code of the app's on the provider's page, or brings one back from there.
 */
export const ModelOAuthSignInModeSchema = z.enum(["device-code", "auth-url"]);

export const MaxTokensSchema = z.int().min(1).max(MAX_MODEL_MAX_TOKENS);
export const MaxImagesPerPromptSchema = z.int().min(1).max(MAX_IMAGES_PER_PROMPT);

/** How a provider caches the beginnings of prompts. */
export const CacheCapabilitiesSchema = z.object({
  retentionMs: z
    .int()
    .min(1)
    .max(2 ** 31 - 1)
    .optional(),
  /** Shorter beginnings are not cached. */
  minimumTokens: z
    .int()
    .min(0)
    .max(2 ** 31 - 1)
    .optional(),
  scope: z.enum(["account", "connection"]),
  retentionMode: z.enum(["none", "short", "long"]).optional(),
});

export const ModelContextLimitsSchema = z.object({
  cacheCapabilities: CacheCapabilitiesSchema.optional(),
  contextWindow: z.int().min(1).max(MAX_MODEL_CONTEXT_WINDOW).optional(),
});

/** Keys and the values of headers can be written, and are never given back. */
export const ModelCredentialSchema = z.object({
  /** Among connections of one provider; lower comes first. */
  preferenceRank: z.int().min(0).optional(),
  ...ModelContextLimitsSchema.shape,
  id: Id,
  provider: z.string(),
  label: z.string(),
  hasKey: z.boolean(),
  isDefault: z.boolean(),
  headerNames: z.array(z.string()).optional(),
  /** Normalised. */
  baseUrl: z.string().optional(),
  apiProtocol: ModelApiProtocolSchema.optional(),
  accountId: z.string().optional(),
  gatewayId: z.string().optional(),
  modelId: z.string().optional(),
  reasoning: z.boolean().optional(),
  /** Null leaves the level to the model. */
  thinkingLevel: ThinkingLevelSchema.nullish(),
  maxTokens: MaxTokensSchema.optional(),
  supportsImages: z.boolean().optional(),
  maxImagesPerPrompt: MaxImagesPerPromptSchema.optional(),
  thinkingLevels: z.array(ThinkingLevelSchema).optional(),
  enabledModelIds: z.array(z.string()).optional(),
  authKind: z.enum(["api_key", "oauth", "openai_compatible"]).optional(),
  /** The sign-in has lapsed. */
  reconnectRequired: z.boolean().optional(),
});
export type ModelCredential = z.infer<typeof ModelCredentialSchema>;

export const ModelCatalogEntrySchema = z.object({
  /** A model for decisions only judges approvals. */
  protocol: z.enum(["chat", "decisions"]).optional(),
  recommended: z.boolean().optional(),
  /** The only connections through which the model is offered. */
  credentialIds: z.array(z.string()).optional(),
  /** Works without a connection of the user's own. */
  managed: z.boolean().optional(),
  provider: z.string(),
  providerName: z.string().optional(),
  id: z.string(),
  label: z.string(),
  auth: z.enum(["api-key", "oauth", "both"]).optional(),
  /** On the button that signs in. */
  oauthLabel: z.string().optional(),
  authHint: z.string().optional(),
  subscription: z.boolean().optional(),
  /** Absent when the app can't run the sign-in. */
  signIn: ModelOAuthSignInModeSchema.optional(),
  reasoning: z.boolean().optional(),
  thinkingLevels: z.array(ThinkingLevelSchema).optional(),
  images: z.boolean().optional(),
  /** The entry only stands for its provider, and is no model to choose. */
  placeholder: z.boolean().optional(),
  catalogProbe: z.boolean().optional(),
  live: z.literal(true).optional(),
});
export type ModelCatalogEntry = z.infer<typeof ModelCatalogEntrySchema>;
