/**
 * Checks, stores and reads the login to a website. Apart from `websiteLogin`, which screens need
 * without any schema.
 */
import { z } from "zod";
import { text } from "../base/text";
import {
  areDistinctLabels,
  BOT_SECRET_VALUE_MAX_LENGTH,
  DEFAULT_LOGIN_FIELD_LABELS,
  LOGIN_FIELD_LIMIT,
  LOGIN_LABEL_MAX_LENGTH,
  LOGIN_USERNAME_MAX_LENGTH,
  LOGIN_VALUE_MAX_LENGTH,
} from "./websiteLogin";

export const LoginFieldLabel = text({ trim: true, min: 1, max: LOGIN_LABEL_MAX_LENGTH });

export const LoginFieldInput = z.object({
  label: LoginFieldLabel,
  value: text({ max: LOGIN_VALUE_MAX_LENGTH }),
  hidden: z.boolean(),
});

export const LoginField = LoginFieldInput.transform((field) =>
  field.hidden ? field : { ...field, value: field.value.trim() },
).refine((field) => field.value !== "", { path: ["value"], error: "Enter a value" });

const DIFFERENT_LABELS = "Give each field a different label";

export const LoginFieldLabels = z
  .array(LoginFieldLabel)
  .min(1)
  .max(LOGIN_FIELD_LIMIT)
  .refine(areDistinctLabels, DIFFERENT_LABELS);

export const LoginSecretValue = z
  .object({ fields: z.array(LoginField).min(1).max(LOGIN_FIELD_LIMIT) })
  .refine(({ fields }) => areDistinctLabels(fields.map((field) => field.label)), DIFFERENT_LABELS)
  .refine((login) => JSON.stringify(login).length <= BOT_SECRET_VALUE_MAX_LENGTH, {
    error: "This login is too long",
  });
export type LoginSecretValue = z.infer<typeof LoginSecretValue>;

/** An older form of a stored login. */
const UsernamePasswordSecret = z.object({
  username: text({ min: 1, max: LOGIN_USERNAME_MAX_LENGTH }),
  password: text({ min: 1, max: LOGIN_VALUE_MAX_LENGTH }),
});

/** The text under which a login is stored. Fails for a login that breaks a rule. */
export function encodeLoginSecret(value: LoginSecretValue): string {
  return JSON.stringify(LoginSecretValue.parse(value));
}

export function decodeLoginSecret(text: string): LoginSecretValue {
  const stored: unknown = JSON.parse(text);
  const plain = UsernamePasswordSecret.safeParse(stored);
  if (!plain.success) return LoginSecretValue.parse(stored);
  return defaultLogin(plain.data.username, plain.data.password);
}

function defaultLogin(username: string, password: string): LoginSecretValue {
  const [first, second] = DEFAULT_LOGIN_FIELD_LABELS;
  return {
    fields: [
      { label: first, value: username, hidden: false },
      { label: second, value: password, hidden: true },
    ],
  };
}

interface LoginAnswer {
  answer: string;
  fields?: z.infer<typeof LoginFieldInput>[];
  username?: string;
}

/** Nothing unless the answer fills in exactly the fields that were asked for. */
export function loginAnswerValue(
  labels: readonly string[] = DEFAULT_LOGIN_FIELD_LABELS,
  { answer, fields, username }: LoginAnswer,
): LoginSecretValue | undefined {
  if (fields && (answer !== "" || username !== undefined)) return undefined;
  const login = username === undefined ? { fields } : defaultLogin(username, answer);
  const answered = login.fields?.map((field) => field.label.trim()) ?? [];
  const isAsked =
    answered.length === labels.length && answered.every((one, at) => one === labels[at]);
  return isAsked ? LoginSecretValue.safeParse(login).data : undefined;
}
