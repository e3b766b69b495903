/** Where a secret may go: to one site, in one way, or as a variable to a bot's own commands. */
import { z } from "zod";
import { isCloudMetadataHost, isPrivateNetworkHost } from "../base/networkAddress";
import { text } from "../base/text";
import { BASIC_USERNAME_PATTERN, HEADER_NAME_PATTERN, isCredentialHeader } from "./authValues";
import { BotSecretName } from "./nameSchemas";
import { commandVariableNameIssue } from "./names";

const EXAMPLE_ORIGIN = "https://example.com";

export const BOT_SECRET_ORIGIN_MISSING_MESSAGE = `Missing. Add the site's address, such as ${EXAMPLE_ORIGIN}`;

export const BotSecretAuth = z.discriminatedUnion("type", [
  z.object({ type: z.literal("bearer") }),
  z.object({
    type: z.literal("header"),
    name: text({ min: 1, max: 120 })
      .regex(HEADER_NAME_PATTERN)
      .refine(isCredentialHeader, "Unsupported credential header"),
  }),
  z.object({
    type: z.literal("basic"),
    username: text({ min: 1, max: 200 }).regex(BASIC_USERNAME_PATTERN),
  }),
  /** A website login, typed into the site. */
  z.object({ type: z.literal("login") }),
  /** A variable for shell commands, which belongs to no site. */
  z.object({ type: z.literal("command") }),
]);
export type BotSecretAuth = z.infer<typeof BotSecretAuth>;

/** A destination by its form alone. What it says is checked by the schemas below. */
export const DestinationFields = z.object({
  name: BotSecretName,
  origin: text({ max: 2048 })
    .default("")
    .describe(`The site's address, such as ${EXAMPLE_ORIGIN}. Required unless auth is command.`),
  auth: BotSecretAuth,
});
type Destination = z.infer<typeof DestinationFields>;

export interface DestinationOptions {
  /** Lets secrets travel unencrypted to machines on the user's own network. */
  allowPrivateHttpOrigin?: boolean;
}

export function botSecretDestinationSchema({ allowPrivateHttpOrigin }: DestinationOptions = {}) {
  const allowsHttp = allowPrivateHttpOrigin === true;
  return DestinationFields.superRefine(({ name, origin, auth }, context) => {
    const report = (path: keyof Destination, message: string | undefined) =>
      message && context.addIssue({ code: "custom", path: [path], message });

    if (auth.type === "command") {
      if (origin) report("origin", "Command variables have no site; leave origin empty");
      report("name", commandVariableNameIssue(name));
    } else {
      report("origin", originIssue(origin, auth, allowsHttp));
    }
  });
}

export const BotSecretDestination = botSecretDestinationSchema();
export type BotSecretDestination = z.infer<typeof BotSecretDestination>;

export function botSecretSubmissionSchema(options?: DestinationOptions) {
  return z.object({ credentialSaved: botSecretDestinationSchema(options) });
}

function originIssue(origin: string, auth: BotSecretAuth, allowsHttp: boolean): string | undefined {
  if (!origin) return BOT_SECRET_ORIGIN_MISSING_MESSAGE;
  const url = parseOrigin(origin);
  const isHttp = url?.protocol === "http:" && allowsHttp && isPrivateNetworkHost(url.hostname);
  if (!isHttp && url?.protocol !== "https:") {
    return allowsHttp
      ? "Expected an HTTPS origin, or an HTTP origin on a private LAN host, without a path, credentials, query, or fragment"
      : "Expected an HTTPS origin without a path, credentials, query, or fragment";
  }
  return auth.type === "login" && isHttp ? "Website logins require an HTTPS origin" : undefined;
}

/** Nothing for an address that says more than its origin, or that leads to a cloud's own secrets. */
function parseOrigin(text: string): URL | undefined {
  if (text.length > 2048 || !URL.canParse(text)) return undefined;
  const url = new URL(text);
  const isBare = url.href === `${url.origin}/`;
  return isBare && !isCloudMetadataHost(url.hostname) ? url : undefined;
}
