/** A server of somebody's own is open to all, the hosted service to its own people and the invited. */
import { APIError } from "better-auth/api";
import {
  emailAllowed,
  SIGNUP_INVITE_HEADER,
  signupPolicyFromEnv,
} from "@/shared/account/signupPolicy";
import { isHosted } from "../hosted";

const policy = signupPolicyFromEnv({
  signupHosted: isHosted,
  ...(isHosted && {
    signupMode: "valve",
    signupAllowlist: "@tuvi.test",
    signupInviteTokens: "welcome",
  }),
});

export async function refuseUninvited(
  { email }: { email: string },
  request: { headers?: Headers | undefined } | null,
) {
  const invite = request?.headers?.get(SIGNUP_INVITE_HEADER) ?? "";
  if (emailAllowed(email, policy.allowlist) || policy.inviteTokens.includes(invite)) return;
  throw new APIError("FORBIDDEN", { code: "INVITE_REQUIRED", message: "Invitation required" });
}
