/** Asking the service to make up a secret: a password for a website, or a value for commands. */
import { z } from "zod";
import { text } from "../base/text";
import { BotSecretName } from "./nameSchemas";
import { LOGIN_USERNAME_MAX_LENGTH } from "./websiteLogin";

/** The symbols of a secret whose rules name none. */
export const GENERATED_SECRET_SYMBOLS = "!@#$%^&*-_=+?";

export const GeneratedSecretRules = z
  .object({
    length: z.int().min(8).max(128).default(20),
    lowercase: z.boolean().default(true),
    uppercase: z.boolean().default(true),
    digits: z.boolean().default(true),
    symbols: z.boolean().default(true),
    allowedSymbols: text({ min: 1, max: 32 })
      .regex(/^[!-/:-@[-`{-~]*$/, "Use only punctuation characters")
      .optional(),
  })
  .refine(
    (rules) => rules.lowercase || rules.uppercase || rules.digits || rules.symbols,
    "Allow at least one kind of character",
  );
export type GeneratedSecretRules = z.infer<typeof GeneratedSecretRules>;

/** The name under which the password of a login is saved for commands as well. */
export function loginCommandName(name: string): string {
  return `${name}-password`;
}

const SecretRequest = z.object({
  name: BotSecretName,
  type: z.enum(["login", "command"]),
  origin: text({ min: 1, max: 2048 }).optional(),
  username: text({ min: 1, max: LOGIN_USERNAME_MAX_LENGTH }).optional(),
  /** Save the password of the login as a command variable too. */
  command: z.boolean().optional(),
  rules: GeneratedSecretRules.optional(),
});

export const GenerateSecretInput = SecretRequest.superRefine((input, context) => {
  const report = (path: keyof GenerateSecretInput, message: string) =>
    context.addIssue({ code: "custom", path: [path], message });

  if (input.type === "command") {
    if (input.command !== undefined) {
      report("command", "Only a login can also be saved as a command variable");
    }
    if (input.origin !== undefined || input.username !== undefined) {
      report("type", "A command variable has no site or username");
    }
    return;
  }
  if (input.origin === undefined) report("origin", "A login needs its site");
  if (input.username === undefined) report("username", "A login needs a username");
  if (input.command && !BotSecretName.safeParse(loginCommandName(input.name)).success) {
    report("name", "Use a name of at most 55 characters to also save a command variable");
  }
});
export type GenerateSecretInput = z.infer<typeof SecretRequest>;
