/** A server of somebody's own is open to all, the hosted service to its own people and the invited. */
import { APIError, createAuthMiddleware, getOAuthState } from "better-auth/api";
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

/** Whoever signs up at another service comes back without the request that held the invitation. */
export const keepInvitation = createAuthMiddleware(async ({ headers, body }) => {
  const invite = headers?.get(SIGNUP_INVITE_HEADER);
  if (!invite) return;
  return { context: { body: { ...body, additionalData: { ...body.additionalData, invite } } } };
});

export async function refuseUninvited(
  { email }: { email: string },
  request: { headers?: Headers | undefined } | null,
) {
  if (emailAllowed(email, policy.allowlist)) return;
  const invite = request?.headers?.get(SIGNUP_INVITE_HEADER) ?? (await getOAuthState())?.invite;
  if (policy.inviteTokens.includes(invite)) return;
  throw new APIError("FORBIDDEN", { code: "INVITE_REQUIRED", message: "Invitation required" });
}
