/** How the owner of a self-hosted server runs it. */
import { z } from "zod";
import { ComputerHostSchema } from "../account/account";
import { Id } from "../base/records";

/** On a server that runs on the user's own machine. */
export const LOCAL_COMPUTER_HOST_PATH = "/api/desktop-settings/computer-host";
export const LOCAL_SETTINGS_TOKEN_HEADER = "x-tuvi-local-settings-token";

export const DeploymentSettingsSchema = z.object({
  /** Nobody, before anyone claims the installation. */
  ownerUserId: Id.nullable(),
  signupsEnabled: z.boolean(),
  /** Whole e-mail addresses, or "@" and a domain. */
  signupAllowlist: z.array(z.string()),
  hasDeploymentModelCredential: z.boolean(),
  defaultProvider: z.string().nullable(),
  defaultModel: z.string().nullable(),
  computerHost: ComputerHostSchema.nullable(),
  canChooseHostComputer: z.boolean(),
  sandboxProvider: z.string(),
});
