/** The texts that the service itself writes as a run's error. They are recognised word for word. */

export const MISSING_TOOL_FINAL_RESPONSE_ERROR =
  "The tools finished, but the model did not write a final answer. Rephrase the request and try again.";
/**
 * Recognised as an "output" failure and shown in English whatever the language.
 */
export const APPROVED_ACTION_NOT_RUN_ERROR =
  "The model did not run the approved action. Try again.";
export const MODEL_OUTPUT_LIMIT_ERROR = "The model hit its output limit before writing a response.";
/**
 * The wording is also the lookup key in runError.ts, so after a change here, errors left with the
 * old wording are no longer recognised.
 */
export const MODEL_OUTPUT_CUT_ERROR = "The model hit its output limit before finishing its reply.";
/**
 * This and the next text are both of kind "context", and both suggest another model.
 */
export const MODEL_CONTEXT_TOO_SMALL_ERROR =
  "This model's context window is too small. Choose another model.";
export const MODEL_REQUEST_LIMIT_ERROR =
  "This connection's request limit is too small. Choose another model.";
/**
 * Sends the user to the connection, and carries no kind.
 */
export const MISSING_MODEL_RUN_ERROR = "Connect a model in Settings before running bots.";
export const HOSTED_UNAVAILABLE_RUN_ERROR =
  "Tuvi is temporarily unavailable. Try again in a few minutes.";
export const BOT_WITHOUT_COMPUTER_RUN_ERROR =
  "This bot has no computer. Choose one in its settings and try again.";
export const REPEATED_RUN_CRASH_ERROR =
  "This run stopped several times while working and was ended. Send your message again to retry.";
/**
 * Refuses a send before there is a run, unlike the text above, which is a run's error.
 * isModelRequiredSendError compares against it.
 */
export const MODEL_REQUIRED_SEND_ERROR = "Connect a model to start a run.";
export const MODEL_IMAGE_INPUT_UNKNOWN = "Image input is not configured for this model.";
export const MODEL_IMAGE_INPUT_ERROR =
  "This model cannot read images. Choose a model that supports images.";

/**
 * Given to the user for a database failure, and for other errors that have nothing readable left.
 */
export const INTERNAL_SERVER_ERROR = "Internal server error";
/**
 * Doubles as the details of a header complaint when the connection isn't the user's own.
 */
export const PROVIDER_ERROR = "The model provider returned an error.";

/**
 * Sorted by what is limited and then by period, with "none" for a limit that names no period.
 * `{provider}` takes a whole phrase such as "Your model provider", so it has to stay at the start.
 */
export const RUN_ERROR_LIMIT_MESSAGES = {
  key: {
    none: "{provider} key hit its limit.",
    daily: "{provider} key hit its daily limit.",
    weekly: "{provider} key hit its weekly limit.",
    monthly: "{provider} key hit its monthly limit.",
  },
  credit: {
    none: "{provider} reached its credit limit.",
    daily: "{provider} reached its daily credit limit.",
    weekly: "{provider} reached its weekly credit limit.",
    monthly: "{provider} reached its monthly credit limit.",
  },
  spending: {
    none: "{provider} reached its spending limit.",
    daily: "{provider} reached its daily spending limit.",
    weekly: "{provider} reached its weekly spending limit.",
    monthly: "{provider} reached its monthly spending limit.",
  },
} as const;

/** Whether a send was refused because the account has no model. */
export function isModelRequiredSendError(value: unknown): boolean {
  // Accepts an Error, a plain object with a message, or the bare text.
  const text =
    typeof value === "object" && value !== null && "message" in value ? value.message : value;
  return typeof text === "string" && text.trim() === MODEL_REQUIRED_SEND_ERROR;
}

/** Whether the service asks if images that the model cannot read may go as plain files. */
export function isImageInputConfirmation(error: unknown): boolean {
  // The empty object lets null and undefined through without a throw; they simply don't match.
  const { status, data } = (error ?? {}) as { status?: unknown; data?: { reason?: unknown } };
  // The status alone isn't enough, since 409 stands for any conflict.
  return status === 409 && data?.reason === "model_image_input_unsupported";
}
