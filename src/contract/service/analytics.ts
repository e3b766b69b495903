/** The closed set of product events that the service counts. Nothing else can be recorded. */
import { z } from "zod";
import { SIGNUP_SURVEY_TEAM_SIZES, SIGNUP_SURVEY_USES } from "../account/signupSurvey";
import { text } from "../base/text";
import { RunTriggerSchema } from "../thread/runLists";
import { RUN_ERROR_KINDS } from "../thread/runValues";

export const AnalyticsScreen = z.enum([
  "home",
  "chat",
  "onboarding",
  "settings",
  "integrations",
  "artifacts",
  "board",
  "computer",
  "search",
  "bot_profile",
  "routine",
  "new_bot",
]);
export type AnalyticsScreen = z.infer<typeof AnalyticsScreen>;

export const AnalyticsSurface = z.enum(["web", "desktop", "ios", "android"]);

/**
 * Strict, so a key besides these two is refused. The screen_viewed event below takes over this
 * shape, and a field added here becomes part of that event too.
 */
export const AnalyticsScreenInput = z.strictObject({
  screen: AnalyticsScreen,
  surface: AnalyticsSurface,
});

export const AnalyticsBotSetting = z.enum([
  "name",
  "description",
  "instructions",
  "avatar",
  "notifications",
  "memory",
  "voice",
  "auto_speak",
  "model",
  "thinking",
  "computer",
  "team_chat",
  "cross_space",
  "fleet_management",
  "tools",
]);

export const AnalyticsTrigger = RunTriggerSchema;
/**
 * A failure outside the listed kinds can still be counted, as "other".
 */
export const AnalyticsErrorKind = z.enum([...RUN_ERROR_KINDS, "other"]);
export const AnalyticsModelConnectMethod = z.enum(["api_key", "oauth", "compatible"]);

const run = { trigger: AnalyticsTrigger };
/**
 * The pattern wants a small letter or digit first, then small letters, digits or hyphens: "openai"
 * passes, "-a" and "OpenAI" don't. The provider may be left out, the method may not.
 */
const connection = {
  method: AnalyticsModelConnectMethod,
  provider: text({ max: 64 })
    .regex(/^[a-z0-9][a-z0-9-]*$/)
    .optional(),
};

/**
 * Builds one member of the union. A strict object refuses unknown fields instead of dropping them,
 * so run_started with an errorKind fails as a whole. The type parameter Name keeps the literal
 * name, by which the inferred union tells its members apart.
 */
const event = <Name extends string, Fields extends z.core.$ZodShape>(name: Name, fields: Fields) =>
  z.strictObject({ name: z.literal(name), ...fields });

/**
 * The name picks the one member whose fields are then checked; an unknown name fails at once. A
 * new event has to be added here to be accepted.
 */
export const AnalyticsEvent = z.discriminatedUnion("name", [
  event("account_created", {}),
  event("signed_in", {}),
  event("screen_viewed", AnalyticsScreenInput.shape),
  event("message_sent", run),
  event("run_started", run),
  event("run_completed", run),
  event("run_failed", { ...run, errorKind: AnalyticsErrorKind }),
  event("model_connect_started", connection),
  event("model_connected", connection),
  event("model_connect_failed", { ...connection, errorKind: AnalyticsErrorKind }),
  event("bot_setting_changed", { setting: AnalyticsBotSetting }),
  event("signup_survey_answered", {
    skipped: z.boolean(),
    use: z.enum(SIGNUP_SURVEY_USES).optional(),
    teamSize: z.enum(SIGNUP_SURVEY_TEAM_SIZES).optional(),
  }),
]);
export type AnalyticsEvent = z.infer<typeof AnalyticsEvent>;
