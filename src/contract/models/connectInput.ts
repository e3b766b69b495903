/** Making or changing a connection to a model provider, by a key or by signing in there. */
import { z } from "zod";
import { ModelHeadersSchema } from "../base/customHeaderSchemas";
import { Id, SettingsScopeSchema, ThinkingLevelSchema } from "../base/records";
import { text } from "../base/text";
import {
  cloudflareGatewayRoutingId,
  cloudflareModelConfigMessage,
  isCloudflareAiGatewayProvider,
  isCloudflareModelProvider,
} from "./cloudflare";
import {
  MAX_ENABLED_MODEL_IDS,
  MAX_MODEL_CONNECTION_LABEL,
  modelOutputLeavesInputRoom,
  OPENAI_COMPATIBLE_PROVIDER_ID,
} from "./limits";
import {
  MaxImagesPerPromptSchema,
  MaxTokensSchema,
  ModelApiProtocolSchema,
  ModelContextLimitsSchema,
} from "./records";

export const CONNECTION_PRESET_IDS = ["kestal-inference"] as const;
export const ConnectionPresetIdSchema = z.enum(CONNECTION_PRESET_IDS);

/** The connection to update. Null or absent makes a new one. */
export const ModelConnectionTargetSchema = Id.nullish();

export const ModelConnectionLabelSchema = text({
  trim: true,
  min: 1,
  max: MAX_MODEL_CONNECTION_LABEL,
});

const ConnectFields = z.object({
  ...ModelContextLimitsSchema.shape,
  provider: z.string(),
  /** Fills in the endpoint, the models and the name. */
  preset: ConnectionPresetIdSchema.optional(),
  apiKey: z.string().optional(),
  accountId: z.string().optional(),
  gatewayId: z.string().optional(),
  headers: ModelHeadersSchema.optional(),
  baseUrl: z.string().optional(),
  apiProtocol: ModelApiProtocolSchema.optional(),
  label: z.string().optional(),
  credentialId: ModelConnectionTargetSchema,
  modelId: z.string().optional(),
  reasoning: z.boolean().optional(),
  thinkingLevel: ThinkingLevelSchema.nullish(),
  makeDefault: z.boolean().optional(),
  scope: SettingsScopeSchema.optional(),
  /** Null, here and for images, when the user left the limit empty. */
  maxTokens: MaxTokensSchema.nullish(),
  supportsImages: z.boolean().optional(),
  maxImagesPerPrompt: MaxImagesPerPromptSchema.nullish(),
  enabledModelIds: z
    .array(text({ trim: true, min: 1, max: 512 }))
    .max(MAX_ENABLED_MODEL_IDS)
    .optional(),
});

export const ModelConnectInputSchema = ConnectFields.superRefine((input, context) => {
  const report = (path: keyof ModelConnectInput, message: string) =>
    context.addIssue({ code: "custom", path: [path], message });

  if (!modelOutputLeavesInputRoom(input.maxTokens, input.contextWindow)) {
    report("maxTokens", "Maximum output tokens must leave room for input");
  }
  for (const id of malformedCloudflareIds(input)) {
    report(id, cloudflareModelConfigMessage(input.provider));
  }
  if (input.provider !== OPENAI_COMPATIBLE_PROVIDER_ID) {
    if (lacksCatalogKey(input)) report("apiKey", "API key must contain at least 8 characters");
  } else if (input.preset) {
    if (!input.apiKey?.trim()) report("apiKey", "This connection needs an API key");
  } else {
    if (!input.baseUrl?.trim()) {
      report("baseUrl", "Base URL is required for OpenAI-compatible models");
    }
    if (!input.modelId?.trim()) {
      report("modelId", "Model id is required for OpenAI-compatible models");
    }
  }
});
export type ModelConnectInput = z.infer<typeof ConnectFields>;

/** Missing ids pass: a change of settings leaves out what it doesn't touch. */
function malformedCloudflareIds(input: ModelConnectInput) {
  if (!isCloudflareModelProvider(input.provider)) return [];
  const ids = isCloudflareAiGatewayProvider(input.provider)
    ? (["accountId", "gatewayId"] as const)
    : (["accountId"] as const);
  return ids.filter((id) => input[id] !== undefined && !cloudflareGatewayRoutingId(input[id]));
}

/** Without a key, an input that names an output limit changes the settings of a connection. */
function lacksCatalogKey({ apiKey, maxTokens }: ModelConnectInput): boolean {
  const length = apiKey?.trim().length ?? 0;
  return length === 0 ? maxTokens === undefined : length < 8;
}

export const MODEL_KEY_REJECTED_ERROR = "API key was rejected by the provider.";
export const MODEL_KEY_FORMAT_ERROR = "That doesn't look like an API key. Paste only the key.";

/** A key travels in a request header, which can't carry every character. */
export function assertHeaderSafeApiKey(key: string | undefined): void {
  if (!/^[\x21-\x7e]*$/.test(key ?? "")) throw new Error(MODEL_KEY_FORMAT_ERROR);
}

const OAuthBeginFields = {
  /** Names this sign-in in the calls that follow. */
  loginId: z.string(),
  provider: z.string(),
  verificationUri: z.url().startsWith("https://", "Expected an HTTPS authorization URL"),
  expiresInSeconds: z.int().min(1),
};

export const ModelOAuthBeginSchema = z.discriminatedUnion("mode", [
  z.object({
    mode: z.literal("device-code"),
    ...OAuthBeginFields,
    /** To be typed on the provider's page. */
    userCode: text({ min: 1 }),
  }),
  z.object({ mode: z.literal("auth-url"), ...OAuthBeginFields }),
]);
export type ModelOAuthBegin = z.infer<typeof ModelOAuthBeginSchema>;
