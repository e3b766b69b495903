/** Models and voices: what is offered, the user's connections to providers, choices, and usage. */
import { oc } from "@orpc/contract";
import { z } from "zod";
import { ModelHeadersSchema } from "../base/customHeaderSchemas";
import { Id, SettingsScopeSchema, settingsScopeInput, ThinkingLevelSchema } from "../base/records";
import { text } from "../base/text";
import {
  ModelConnectInputSchema,
  ModelConnectionLabelSchema,
  ModelConnectionTargetSchema,
  ModelOAuthBeginSchema,
} from "../models/connectInput";
import { OPENAI_COMPATIBLE_PROVIDER_ID } from "../models/limits";
import { ModelCatalogEntrySchema, ModelCredentialSchema } from "../models/records";
import {
  ModelBackupChoiceSchema,
  ModelBackupListSchema,
  ModelRoleSchema,
  ModelRoleUpdateSchema,
  ModelRoleViewSchema,
} from "../models/roles";
import {
  InferencePolicyInputSchema,
  InferencePolicyScopeSchema,
  InferencePolicyViewSchema,
} from "../models/routingPolicy";
import {
  VoiceCatalogEntrySchema,
  VoiceCredentialSchema,
  VoiceInfoSchema,
  VoiceStatusSchema,
} from "../models/voice";
import { UsageRecordSchema, UsageSummarySchema } from "../thread/runLists";
import { OkResultSchema } from "./sharedInputs";

/** Names the user for whom the screen was opened, so that no other account is changed. */
const RoleInput = z.object({ role: ModelRoleSchema, expectedUserId: Id.optional() });
/**
 * Spreads the fields of the settings scope into the role input, so that role, expected user and
 * scope lie side by side in one flat record. Passing `shape` carries over fields alone: a check
 * placed on the scope object as a whole would not come along.
 */
const ScopedRoleInput = RoleInput.extend(settingsScopeInput.shape);

/**
 * An empty record means the scope "space". The record itself is not optional, so a caller still
 * has to send one.
 */
const PolicyScopeInput = z.object({ scope: InferencePolicyScopeSchema.default("space") });

/**
 * Used by probeCatalog and disconnect. The inputs of beginOAuth and setDefault declare the
 * provider as a plain string, so there the contract lets any string through.
 */
const ProviderSchema = text({ trim: true, min: 1 });
const ModelIdsSchema = z.object({ models: z.array(z.string()) });

/**
 * The address is the one required field, since a server may need neither a key nor extra headers.
 * Its form is not checked here: the service receives whatever was typed.
 */
const ProbeEndpointInput = z.object({
  baseUrl: z.string(),
  /** The saved connection that is being edited. */
  credentialId: z.string().optional(),
  headers: ModelHeadersSchema.optional(),
  apiKey: z.string().optional(),
});

/**
 * Unlike the endpoint probe, this one demands a key, of at least 8 characters: "1234567" has seven
 * and is refused before the service sees it.
 */
const ProbeCatalogInput = z.object({
  provider: ProviderSchema,
  apiKey: text({ trim: true, min: 8 }),
});

/**
 * `thinkingLevel` may be left out or be null, and the two reach the service as different values,
 * undefined and null. Code that handles them must not assume that one has been turned into the
 * other.
 */
const BeginOAuthInput = z.object({
  provider: z.string(),
  label: z.string().optional(),
  credentialId: ModelConnectionTargetSchema,
  modelId: z.string().optional(),
  thinkingLevel: ThinkingLevelSchema.nullish(),
  makeDefault: z.boolean().optional(),
  scope: SettingsScopeSchema.optional(),
  /** The caller can take a code that the provider's page shows. */
  codePage: z.boolean().optional(),
});

/**
 * The id ties the steps of one sign-in together: sending a code, asking for the state, finishing
 * and cancelling all name the sign-in by it.
 */
const LoginIdInput = z.object({ loginId: z.string() });

/**
 * The status decides which fields exist: a message comes with "error" and is required there.
 * "ready" carries no credential; finishOAuth answers with that.
 */
const OAuthStateSchema = z.discriminatedUnion("status", [
  z.object({ status: z.literal("pending") }),
  z.object({ status: z.literal("ready") }),
  z.object({ status: z.literal("error"), error: z.string() }),
]);

const SetDefaultModelInput = z.object({
  provider: z.string(),
  modelId: z.string(),
  thinkingLevel: ThinkingLevelSchema.nullish(),
});

/**
 * Declares schemas and does no work itself. A sign-in runs through beginOAuth, submitOAuthCode if
 * a code has to be handed over, completeOAuth until the state is no longer "pending", and
 * finishOAuth, which answers with the credential; cancelOAuth gives it up. Reading, setting and
 * clearing the inference policy all answer with the same view, so a client can show the result
 * without asking again. Procedures declared without `input` are typed in types.ts as taking an
 * empty record.
 */
export const models = {
  forRole: oc.input(RoleInput).output(z.array(ModelCatalogEntrySchema)),
  role: oc.input(ScopedRoleInput).output(ModelRoleViewSchema),
  setRole: oc
    .input(ModelRoleUpdateSchema.extend(ScopedRoleInput.shape))
    .output(ModelRoleViewSchema),
  list: oc.output(z.array(ModelCatalogEntrySchema)),
  credentials: oc.output(z.array(ModelCredentialSchema)),
  inferencePolicy: oc.input(PolicyScopeInput).output(InferencePolicyViewSchema),
  setInferencePolicy: oc.input(InferencePolicyInputSchema).output(InferencePolicyViewSchema),
  clearInferencePolicy: oc.input(PolicyScopeInput).output(InferencePolicyViewSchema),
  backups: oc.output(z.array(ModelBackupChoiceSchema)),
  setBackups: oc.input(ModelBackupListSchema).output(OkResultSchema),
  connect: oc.input(ModelConnectInputSchema).output(ModelCredentialSchema),
  /** The models of an endpoint that need not be saved yet. */
  probeOpenAiCompatible: oc.input(ProbeEndpointInput).output(ModelIdsSchema),
  probeCatalog: oc.input(ProbeCatalogInput).output(ModelIdsSchema),
  beginOAuth: oc.input(BeginOAuthInput).output(ModelOAuthBeginSchema),
  submitOAuthCode: oc
    .input(LoginIdInput.extend({ code: text({ trim: true, min: 1, max: 8192 }) }))
    .output(OkResultSchema),
  /** Asked again and again until the sign-in is no longer pending. */
  completeOAuth: oc.input(LoginIdInput).output(OAuthStateSchema),
  finishOAuth: oc.input(LoginIdInput).output(ModelCredentialSchema),
  cancelOAuth: oc.input(LoginIdInput).output(OkResultSchema),
  setDefault: oc.input(SetDefaultModelInput).output(OkResultSchema),
  rename: oc
    .input(z.object({ credentialId: Id, label: ModelConnectionLabelSchema }))
    .output(OkResultSchema),
  disconnect: oc
    .input(z.object({ provider: ProviderSchema, credentialId: Id.optional() }))
    .output(OkResultSchema),
};

/**
 * Neither procedure takes an input, so a caller cannot choose a period or a page.
 */
export const usage = {
  list: oc.output(z.array(UsageRecordSchema)),
  summary: oc.output(UsageSummarySchema),
};

/**
 * Asks for an upper limit alone. setVoice has a schema of its own that also asks for at least one
 * character, because there the voice is what is being chosen.
 */
const VoiceIdSchema = text({ max: 120 });
const SpeechModelSchema = text({ max: 64 });
const SpeechServerModelSchema = text({ max: 200 });
/**
 * Does not ask for trimming, which ProviderSchema above does.
 */
const VoiceProviderSchema = text({ min: 1 });

/**
 * The check at the end makes the address depend on the provider. For any other provider its first
 * half is true and `baseUrl` is not looked at. For the compatible one, " " trims to nothing and a
 * missing address gives undefined, so both end in a complaint at `baseUrl`. The check trims for
 * its own test and does not change the value that is passed on. `apiKey` has a default, so the
 * service gets a string even when the caller sends no key.
 */
const ConnectVoiceInput = settingsScopeInput
  .extend({
    provider: z.string(),
    apiKey: text({ max: 4096 }).default(""),
    voiceId: VoiceIdSchema.optional(),
    speechModel: SpeechModelSchema.optional(),
    /** Address and models of a speech server of the user's own. */
    baseUrl: text({ max: 2048 }).optional(),
    ttsModel: SpeechServerModelSchema.optional(),
    sttModel: SpeechServerModelSchema.optional(),
  })
  .refine((input) => input.provider !== OPENAI_COMPATIBLE_PROVIDER_ID || input.baseUrl?.trim(), {
    path: ["baseUrl"],
    error: "Enter a server URL.",
  });

/**
 * The limit of 120 is the one of VoiceIdSchema. Keep the two equal, or a voice could be chosen
 * here that prepare refuses.
 */
const SetVoiceInput = settingsScopeInput.extend({
  voiceId: text({ min: 1, max: 120 }),
  provider: z.string().optional(),
});

/**
 * The provider is required here and optional in setVoice. The answers differ too: this change
 * gives back a voice credential, setVoice the status.
 */
const SetSpeechModelInput = settingsScopeInput.extend({
  provider: VoiceProviderSchema,
  speechModel: SpeechModelSchema,
});

/**
 * A voice, a bot, both or neither may be named; no rule between them is set here, so the service
 * decides which voice speaks.
 */
const PrepareSpeechInput = settingsScopeInput.extend({
  text: text({ max: 20_000 }),
  voiceId: VoiceIdSchema.optional(),
  botId: Id.optional(),
});

/** When ready, the utterances are spoken one after the other. */
const PreparedSpeechSchema = z.object({ ready: z.boolean(), utterances: z.array(z.string()) });

/**
 * `status` and `credentials` make the whole scope optional and can be called with no input, while
 * the other procedures that take a scope need a record. `disconnect` takes the provider without a
 * scope, so a caller cannot limit it to one scope.
 */
export const voice = {
  catalog: oc.output(z.array(VoiceCatalogEntrySchema)),
  status: oc.input(settingsScopeInput.optional()).output(VoiceStatusSchema),
  credentials: oc.input(settingsScopeInput.optional()).output(z.array(VoiceCredentialSchema)),
  connect: oc.input(ConnectVoiceInput).output(VoiceCredentialSchema),
  disconnect: oc.input(z.object({ provider: VoiceProviderSchema })).output(OkResultSchema),
  setVoice: oc.input(SetVoiceInput).output(VoiceStatusSchema),
  setSpeechModel: oc.input(SetSpeechModelInput).output(VoiceCredentialSchema),
  voices: oc
    .input(settingsScopeInput.extend({ provider: z.string().optional() }))
    .output(z.array(VoiceInfoSchema)),
  prepare: oc.input(PrepareSpeechInput).output(PreparedSpeechSchema),
};
