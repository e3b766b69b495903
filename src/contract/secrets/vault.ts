/** Secrets that the user keeps for bots: storing, listing, showing and using them. */
import { z } from "zod";
import { Id, settingsScopeInput } from "../base/records";
import { text } from "../base/text";
import { BotSecretAuth, DestinationFields } from "./destination";
import { BotSecretName, StoredBotSecretName } from "./nameSchemas";
import { BOT_SECRET_VALUE_MAX_LENGTH } from "./websiteLogin";

export const BotSecretDestinationInput = DestinationFields.refine(
  ({ auth, origin }) => auth.type === "command" || origin !== "",
  { path: ["origin"], error: "A site is required" },
);

const PutFields = {
  destination: BotSecretDestinationInput,
  /** Of a website login the text that `encodeLoginSecret` makes. */
  value: text({ min: 1, max: BOT_SECRET_VALUE_MAX_LENGTH }),
};

export const BotSecretPutInput = z.object({ botId: Id, ...PutFields });
export const VaultPutInput = settingsScopeInput.extend(PutFields);
export const VaultRevealInput = settingsScopeInput.extend({ name: StoredBotSecretName });

export const VaultRevealed = z.union([
  /** A website login. */
  z.object({
    fields: z.array(z.object({ label: z.string(), value: z.string(), hidden: z.boolean() })),
  }),
  z.object({ value: z.string() }),
]);
export type VaultRevealed = z.infer<typeof VaultRevealed>;

export const BotSecretMetadata = z.object({
  name: StoredBotSecretName,
  /** Empty for a command variable. */
  origin: z.string(),
  /** Null for a secret from elsewhere, which can only be removed. */
  auth: BotSecretAuth.nullable(),
  createdAt: z.string(),
  updatedAt: z.string(),
});
export type BotSecretMetadata = z.infer<typeof BotSecretMetadata>;

/** A request that the service sends to a site for a bot, with a stored secret applied. */
export const SecretHttpRequest = z
  .object({
    name: BotSecretName,
    url: text({ max: 8192 }),
    method: z.enum(["GET", "POST", "PUT", "PATCH", "DELETE", "HEAD"]).default("GET"),
    body: text({ max: 100_000 }).optional(),
    contentType: z
      .enum(["application/json", "application/x-www-form-urlencoded", "text/plain"])
      .default("application/json"),
  })
  .refine(({ method, body }) => body === undefined || !["GET", "HEAD"].includes(method), {
    error: "This method cannot have a body",
  });
